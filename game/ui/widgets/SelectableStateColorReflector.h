#pragma once
#include <vector>

#include "game/ui/widgets/SelectableStateMonitor.h"

namespace game {

// Tints all parts of a control, such as its label, icon and frame, depending on the control's state. By
// default, it uses the control's colours and tints the graphics of all descendants.
class SelectableStateColorReflector : public SelectableStateMonitor {
public:
    using Graphics = std::vector<engine::Ptr<engine::Graphic>>;

    bool AutoTarget = true;  // sets Targets to the graphics of all descendants except IgnoreTargets
    Graphics Targets;
    Graphics IgnoreTargets;
    // Graphics that aren't tinted in one of the states.
    Graphics IgnoreHighlightedTargets, IgnoreNormalTargets, IgnoreDisableTargets, IgnorePressedTargets;
    Graphics IgnoreAlphaTargets;  // graphics that keep their opacity
    bool UseTargetColor = true;   // uses the control's colours instead of Colors
    engine::StateColors Colors;
    engine::Color ToggleIsOnColor;  // colour of a toggle that is on, in all states

    void SetColors(bool instant);

    void OnFirstFrame() override;

protected:
    void OnChanged() override { SetColors(false); }

private:
    void FindTargets();

    BOOST_DESCRIBE_CLASS(SelectableStateColorReflector, (SelectableStateMonitor),
                         (AutoTarget, Targets, IgnoreTargets, IgnoreHighlightedTargets, IgnoreNormalTargets,
                          IgnoreDisableTargets, IgnorePressedTargets, IgnoreAlphaTargets, UseTargetColor,
                          Colors, ToggleIsOnColor),
                         (), ())
};

}  // namespace game
