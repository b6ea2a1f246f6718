#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player select the position whose footballers may be substituted in a phase of the match. If the
// player cancels, Choose returns the old position. The OK button is disabled until the player selects another
// position.
class StrategyChangeDialog : public ButtonDialog {
public:
    static engine::Task<int> Choose(std::string title, int position);
    void ToggleValueChange(bool);  // enables the OK button if the player has selected another position

private:
    int GetSelectPosition() const;

    engine::Ptr<engine::Text> TitleText;
    std::vector<engine::Ptr<engine::Toggle>> PositionToggles;
    int DefaultSelectNum = 0;  // the old position

    BOOST_DESCRIBE_CLASS(StrategyChangeDialog, (ButtonDialog), (ToggleValueChange), (),
                         (TitleText, PositionToggles))
};

// Lets the player select the tactics that apply from a given phase of the match onwards. If the player
// cancels, Choose returns the old tactics.
class StrategyTacticsDialog : public ButtonDialog {
public:
    static engine::Task<int> Choose(std::string title, int tactics);
    void OnValueChangeSlider(float);
    void OnValueChangeNoChanegToggle(bool) { ShowSelection(); }

private:
    int GetSelectTactics() const;
    void ShowSelection();

    engine::Ptr<engine::Text> TitleText, NoChangeLabel;
    engine::Ptr<engine::Slider> TacticsSlider;
    std::vector<engine::Ptr<engine::Image>> ArrowImages;
    std::vector<engine::Ptr<engine::Toggle>> TacticsToggles;  // "no change" and "use the slider's value"

    int DefaultSelectNum = 0;  // the old tactics

    BOOST_DESCRIBE_CLASS(StrategyTacticsDialog, (ButtonDialog),
                         (OnValueChangeSlider, OnValueChangeNoChanegToggle), (),
                         (TitleText, NoChangeLabel, TacticsSlider, ArrowImages, TacticsToggles))
};

}  // namespace game
