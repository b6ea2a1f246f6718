#include "game/assets/AssetBundleManager.h"
#include "game/core/SoundManager.h"
#include "game/core/SoundResource.h"

// Where sounds come from: some are built in, the others downloaded.
namespace game {

engine::Answer<engine::SoundClipRef> SoundManager::LoadClip(SoundGroupData sound) {
    if (!sound.isAssetBundle) co_return engine::SoundClip::Load(sound.path);
    co_return co_await AssetBundleManager::Instance()->LoadAsset<engine::SoundClipRef>(
        AssetBundleLoadType::COMMON, sound.path + ".ogg", Instance()->Object());
}

}  // namespace game
