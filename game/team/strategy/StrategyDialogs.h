#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Who makes way for a substitute. Both dialogs answer with the new value, or the old one when they are
// cancelled; OK waits for a change.
class StrategyChangeDialog : public ButtonDialog {
public:
    static engine::Answer<int> Choose(std::string moment, int position);
    void ToggleValueChange(bool);

private:
    int GetSelectPosition() const;

    engine::Ptr<engine::Text> TitleText;
    std::vector<engine::Ptr<engine::Toggle>> PositionToggles;
    int DefaultSelectNum = 0;

    BOOST_DESCRIBE_CLASS(StrategyChangeDialog, (ButtonDialog), (ToggleValueChange), (),
                         (TitleText, PositionToggles))
};

// How the team plays from then on.
class StrategyTacticsDialog : public ButtonDialog {
public:
    static engine::Answer<int> Choose(std::string moment, int tactics);
    void OnValueChangeSlider(float);
    void OnValueChangeNoChanegToggle(bool) { Show(); }

private:
    int GetSelectTactics() const;
    void Show();

    engine::Ptr<engine::Text> TitleText;
    engine::Ptr<engine::Slider> TacticsSlider;
    std::vector<engine::Ptr<engine::Image>> ArrowImages;
    std::vector<engine::Ptr<engine::Toggle>> TacticsToggles;  // no change, the slider's
    int DefaultSelectNum = 0;

    BOOST_DESCRIBE_CLASS(StrategyTacticsDialog, (ButtonDialog),
                         (OnValueChangeSlider, OnValueChangeNoChanegToggle), (),
                         (TitleText, TacticsSlider, ArrowImages, TacticsToggles))
};

}  // namespace game
