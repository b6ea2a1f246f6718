#pragma once
#include "engine/ui/Slider.h"
#include "game/core/SoundManager.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// The volumes of music, effects and the match's music, each with a button that mutes it. What the player sets
// is heard at once and kept on the device; a muted group keeps its volume for later.
class OptionSoundController : public engine::Component {
public:
    using VolumeKey = SoundManager::VolumeKey;
    using MuteKey = SoundManager::MuteKey;

    static constexpr float ConvertionValue = 10;  // of a slider for the whole volume

    void Initialize();
    void OnMuteButton(int key);
    void ValueChange(int key);
    void Mute(MuteKey key, bool isMute);
    void VolumeChange(VolumeKey key, float value);

private:
    void SetupUI(VolumeKey volumeKey, MuteKey muteKey);

    // By the keys' numbers.
    std::vector<engine::Ptr<MultiToggleButton>> MuteButtonList;
    std::vector<engine::Ptr<engine::Slider>> VolumeSlideList;

    BOOST_DESCRIBE_CLASS(OptionSoundController, (engine::Component), (OnMuteButton, ValueChange), (),
                         (MuteButtonList, VolumeSlideList))
};

}  // namespace game
