#pragma once
#include "engine/ui/Slider.h"
#include "game/core/SoundManager.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// Volume sliders and mute buttons for music, sound effects and match music. Changes take effect immediately
// and are saved on the device. Muting a group preserves its volume setting.
class OptionSoundController : public engine::Component {
public:
    using VolumeKey = SoundManager::VolumeKey;
    using MuteKey = SoundManager::MuteKey;

    static constexpr float ConvertionValue = 10;  // slider value at full volume

    void Initialize();
    void OnMuteButton(int key);                     // `key` is a MuteKey
    void ValueChange(int key);                      // called when a slider is moved; `key` is a VolumeKey
    void Mute(MuteKey key, bool isMute);            // mutes a sound group, or makes it audible again
    void VolumeChange(VolumeKey key, float value);  // `value` is the slider value, from 0 to ConvertionValue

private:
    void SetupUI(VolumeKey volumeKey, MuteKey muteKey);

    std::vector<engine::Ptr<MultiToggleButton>> MuteButtonList;  // indexed by MuteKey
    std::vector<engine::Ptr<engine::Slider>> VolumeSlideList;    // indexed by VolumeKey

    BOOST_DESCRIBE_CLASS(OptionSoundController, (engine::Component), (OnMuteButton, ValueChange), (),
                         (MuteButtonList, VolumeSlideList))
};

}  // namespace game
