/*
 * Checks that the three sliders of the options scene control separate volumes, which survive
 * reopening the scene and muting. A slider step is a tenth of the volume, so 3 becomes 0.3.
 */
#include "game/settings/options/OptionSoundController.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

class SoundOptionsTest : public TouchFixture {
protected:
    void OpenOptions() {
        engine::World::LoadScene("Option");
        // Loading the scene creates a new panel, so the pointer from an earlier call must be
        // replaced.
        panel = engine::World::FindFirst<OptionSoundController>();
        panel->Initialize();
    }
    engine::Ptr<engine::Slider> SliderOf(const char* soundGroup) {
        return panel->Object()->Find(soundGroup)->Find("Slider")->Get<engine::Slider>();
    }

    engine::Ptr<OptionSoundController> panel;
};

TEST_F(SoundOptionsTest, EachSoundGroupHasItsOwnVolume) {
    OpenOptions();
    SliderOf("Music")->Set(8);
    SliderOf("Effects")->Set(3);
    SliderOf("MatchMusic")->Set(6);
    auto sounds = SoundManager::Instance();
    EXPECT_EQ(sounds->SoundVolume, 0.3f);
    EXPECT_EQ(sounds->InGameBgmVolume, 0.6f);

    // Muting must not overwrite the slider's value, because 0.3 has to come back afterwards.
    panel->Mute(SoundManager::MuteKey::SeMuteFlag, true);
    EXPECT_EQ(sounds->SoundVolume, 0);

    OpenOptions();
    EXPECT_EQ(SliderOf("Music")->Value, 8);
    EXPECT_EQ(SliderOf("Effects")->Value, 3);
    EXPECT_EQ(SliderOf("MatchMusic")->Value, 6);
    EXPECT_EQ(sounds->SoundVolume, 0) << "still muted";

    panel->Mute(SoundManager::MuteKey::SeMuteFlag, false);
    EXPECT_EQ(sounds->SoundVolume, 0.3f);
}

}  // namespace
