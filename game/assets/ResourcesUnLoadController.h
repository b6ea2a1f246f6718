#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/resources/Texture.h"

namespace engine {
class Image;
class MeshRenderer;
}  // namespace engine

namespace game {

// When this object is destroyed, frees the textures of all images and mesh renderers below it. Shared atlases
// and textures that are still used elsewhere are kept. Intended for the root objects of screens with large
// images.
class ResourcesUnLoadController : public engine::Component {
public:
    void OnDestroyed() override;
    // Remove the textures from these components, and free the textures that aren't used elsewhere.
    void ImageReleaseTexture(const std::vector<engine::Ptr<engine::Image>>& images);
    void RendererReleaseTexture(const std::vector<engine::Ptr<engine::MeshRenderer>>& renderers);
    bool IsReleaseTexture(const std::string& textureName) const;  // returns false for shared atlases

private:
    static void Release(std::set<engine::TextureRef> textures);

    // Whether to free the textures of images and of mesh renderers.
    bool IsImageInChildren = true;
    bool IsRendererInChildren = false;
    std::vector<std::string> UnReleaseTextureNames{"CommonUIAtlas"};  // textures that are never freed

    BOOST_DESCRIBE_CLASS(ResourcesUnLoadController, (engine::Component), (), (),
                         (IsImageInChildren, IsRendererInChildren, UnReleaseTextureNames))
};

}  // namespace game
