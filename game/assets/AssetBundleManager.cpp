#include "game/assets/AssetBundleManager.h"

#include "engine/core/Register.h"
#include "engine/resources/Resources.h"

namespace game {

template <>
engine::Routine AssetBundleManager::LoadAsset(AssetBundleLoadType, std::string basePath,
                                              engine::Ptr<engine::SceneObject> settingObject,
                                              engine::Action<engine::SpriteRef> callbackOnFinished,
                                              engine::Action<> callbackOnFailed) {
    co_await engine::NextFrame();
    engine::SpriteRef sprite = engine::Resources::Sprite(basePath.substr(0, basePath.rfind('.')));
    if (!settingObject) co_return;
    if (sprite)
        callbackOnFinished(sprite);
    else
        callbackOnFailed();
}

REGISTER_COMPONENT(AssetBundleManager)

}  // namespace game
