/*
 * Loads a sprite from the COMMON folder in a routine started on the image; both outcomes go
 * through `show`, which calls `finished` last.
 */
#include "game/assets/LoadImage.h"

#include "game/assets/AssetBundleManager.h"

namespace game {

engine::RoutineHandle LoadImage(const engine::Ptr<engine::Image>& image, const std::string& path,
                                engine::Action<> finished) {
    auto show = [image, finished](engine::SpriteRef sprite) {
        image->SetSprite(sprite);
        image->SetEnabled(sprite != nullptr);
        finished();
    };
    engine::Action<engine::SpriteRef> loaded(image, show);
    // Passing null makes `show` clear the old sprite as well as disable the image.
    engine::Action<> missing(image, [show] { show(nullptr); });
    return image->StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, path, image->Object(), loaded, missing));
}

}  // namespace game
