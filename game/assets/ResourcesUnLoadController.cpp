#include "game/assets/ResourcesUnLoadController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/resources/Resources.h"
#include "engine/ui/Image.h"
#include "game/assets/AssetBundleManager.h"

namespace game {

void ResourcesUnLoadController::OnDestroyed() {
    if (IsImageInChildren) ImageReleaseTexture(Object()->GetAllInChildren<engine::Image>(true));
    if (IsRendererInChildren) RendererReleaseTexture(Object()->GetAllInChildren<engine::MeshRenderer>(true));
}

// Removes the sprites from the images before releasing the textures, because textures in use aren't freed.
void ResourcesUnLoadController::ImageReleaseTexture(const std::vector<engine::Ptr<engine::Image>>& images) {
    std::set<engine::TextureRef> textures;
    for (const auto& image : images) {
        engine::SpriteRef sprite = image->GetSprite();
        if (!sprite || !IsReleaseTexture(sprite->texture->name)) continue;
        textures.insert(sprite->texture);
        image->SetSprite(nullptr);
    }
    Release(std::move(textures));
}

void ResourcesUnLoadController::RendererReleaseTexture(
    const std::vector<engine::Ptr<engine::MeshRenderer>>& renderers) {
    std::set<engine::TextureRef> textures;
    for (const auto& renderer : renderers)
        // Removes the materials from the renderers instead of modifying them, because other renderers may
        // share them.
        for (const engine::MaterialRef& material : std::exchange(renderer->Materials, {}))
            if (material && material->Texture && !material->Texture->name.empty() &&
                IsReleaseTexture(material->Texture->name))
                textures.insert(material->Texture);
    Release(std::move(textures));
}

void ResourcesUnLoadController::Release(std::set<engine::TextureRef> textures) {
    while (!textures.empty())
        engine::Resources::Release(std::move(textures.extract(textures.begin()).value()));
    if (AssetBundleManager::IsExists()) AssetBundleManager::Instance()->ReleaseUnused();
}

bool ResourcesUnLoadController::IsReleaseTexture(const std::string& textureName) const {
    return std::find(UnReleaseTextureNames.begin(), UnReleaseTextureNames.end(), textureName) ==
           UnReleaseTextureNames.end();
}

REGISTER_COMPONENT(ResourcesUnLoadController)

}  // namespace game
