#pragma once
#include <vector>

#include "game/ui/widgets/SelectableStateMonitor.h"

namespace game {

// Tints everything on a control (label, icon, frame) with the colour of the control's state, so that the
// whole of it dims or lights up together. By default that is every graphic below, in the control's colours.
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
