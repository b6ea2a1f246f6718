#pragma once
#include <vector>

#include "game/ui/widgets/SelectableStateMonitor.h"

namespace game {

// Tints all parts of a control, such as its label, icon and frame, depending on the control's state. By
// default, it uses the control's colours and tints the graphics of all descendants.
class SelectableStateColorReflector : public SelectableStateMonitor {
public:
    using Graphics = std::vector<engine::Ptr<engine::Graphic>>;

    bool AutoTarget = true;
    Graphics Targets;
    Graphics IgnoreTargets;
    Graphics IgnoreHighlightedTargets, IgnoreNormalTargets, IgnoreDisableTargets, IgnorePressedTargets;
    Graphics IgnoreAlphaTargets;
    bool UseTargetColor = true;
    engine::StateColors Colors;
    engine::Color ToggleIsOnColor;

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
