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
    for (const auto& renderer : renderers) {
        // Removes the materials from the renderers instead of modifying them, because other renderers may
        // share them.
        const std::vector<engine::MaterialRef> materials = std::exchange(renderer->Materials, {});
        for (const engine::MaterialRef& material : materials) {
            const engine::TextureRef texture = material ? material->Texture : nullptr;
            const bool isNamed = texture && !texture->name.empty();
            if (isNamed && IsReleaseTexture(texture->name)) textures.insert(texture);
        }
    }
    Release(std::move(textures));
}

void ResourcesUnLoadController::Release(std::set<engine::TextureRef> textures) {
    // Takes each texture out of the set, because Resources only frees it if there is no other reference.
    while (!textures.empty()) {
        engine::TextureRef texture = std::move(textures.extract(textures.begin()).value());
        engine::Resources::Release(std::move(texture));
    }
    if (AssetBundleManager::IsExists()) AssetBundleManager::Instance()->ReleaseUnused();
}

bool ResourcesUnLoadController::IsReleaseTexture(const std::string& textureName) const {
    return std::find(UnReleaseTextureNames.begin(), UnReleaseTextureNames.end(), textureName) ==
           UnReleaseTextureNames.end();
}

REGISTER_COMPONENT(ResourcesUnLoadController)

}  // namespace game
