#include "game/assets/AssetBundleManager.h"
#include "game/core/SoundManager.h"
#include "game/core/SoundResource.h"

// The part of SoundManager that loads sounds, which are either built in or downloaded.
namespace game {

engine::Task<engine::SoundClipRef> SoundManager::LoadClip(SoundGroupData sound) {
    if (!sound.isAssetBundle) co_return engine::SoundClip::Load(sound.path);
    co_return co_await AssetBundleManager::Instance()->LoadAsset<engine::SoundClipRef>(
        AssetBundleLoadType::COMMON, sound.path + ".ogg", Instance()->Object());
}

}  // namespace game
