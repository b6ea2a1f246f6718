#include "game/settings/options/OptionSoundController.h"

#include "engine/core/Register.h"
#include "engine/storage/Preferences.h"
#include "game/core/EnumNames.h"

namespace game {
namespace {

void SetPlaybackVolume(SoundManager::VolumeKey key, float volume) {
    auto sounds = SoundManager::Instance();
    switch (key) {
        case SoundManager::VolumeKey::BgmVolume:
            sounds->SetBgmVolume(volume);
            break;
        case SoundManager::VolumeKey::SeVolume:
            sounds->SoundVolume = volume;
            break;
        case SoundManager::VolumeKey::InGameBgmVolume:
            sounds->InGameBgmVolume = volume;
            break;
    }
}

float SavedVolume(SoundManager::VolumeKey key) {
    return engine::Preferences::GetFloat(EnumName(key), SoundManager::DefaultVolume);
}

}  // namespace

void OptionSoundController::Initialize() {
    SetupUI(VolumeKey::BgmVolume, MuteKey::BgmMuteFlag);
    SetupUI(VolumeKey::InGameBgmVolume, MuteKey::InGameBgmMuteFlag);
    SetupUI(VolumeKey::SeVolume, MuteKey::SeMuteFlag);
}

// Displays the saved settings of a sound group. Doesn't call the slider's handler, because it would make a
// muted group audible for a moment.
void OptionSoundController::SetupUI(VolumeKey volumeKey, MuteKey muteKey) {
    const auto& slider = VolumeSlideList[static_cast<std::size_t>(volumeKey)];
    slider->SetSilently(SavedVolume(volumeKey) * ConvertionValue);

    const int muteFlag = engine::Preferences::GetInt(EnumName(muteKey), SoundManager::DefaultMuteFlag);
    const bool isMute = muteFlag == SoundManager::Mute;
    MuteButtonList[static_cast<std::size_t>(muteKey)]->SetActive(isMute ? 1 : 0);
    Mute(muteKey, isMute);
}

// Mutes a sound group or makes it audible again. This is called before the mute button changes its state, so
// the state is still 0 (audible) when the player mutes the group.
void OptionSoundController::OnMuteButton(int key) {
    const bool isAudible = MuteButtonList[static_cast<std::size_t>(key)]->GetActive() == 0;
    Mute(static_cast<MuteKey>(key), isAudible);
}

void OptionSoundController::Mute(MuteKey key, bool isMute) {
    auto volumeKey = static_cast<VolumeKey>(key);  // both enums list the sound groups in the same order
    SetPlaybackVolume(volumeKey, isMute ? 0 : SavedVolume(volumeKey));
    VolumeSlideList[static_cast<std::size_t>(key)]->SetInteractable(!isMute);
    engine::Preferences::SetInt(EnumName(key), isMute ? SoundManager::Mute : SoundManager::UnMute);
}

void OptionSoundController::ValueChange(int key) {
    VolumeChange(static_cast<VolumeKey>(key), VolumeSlideList[static_cast<std::size_t>(key)]->Value);
}

void OptionSoundController::VolumeChange(VolumeKey key, float value) {
    const float volume = value / ConvertionValue;
    SetPlaybackVolume(key, volume);
    engine::Preferences::SetFloat(EnumName(key), volume);
}

REGISTER_COMPONENT(OptionSoundController)

}  // namespace game
