/*
 * Fades a list of graphics to the colour that belongs to the control's state. The first frame
 * collects the targets and applies the colours at once; later changes arrive through OnChanged and
 * fade.
 */
#include "game/ui/widgets/SelectableStateColorReflector.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {
namespace {

bool Contains(const SelectableStateColorReflector::Graphics& list,
              const engine::Ptr<engine::Graphic>& graphic) {
    return std::find(list.begin(), list.end(), graphic) != list.end();
}

}  // namespace

// Finds the graphics to tint. Excludes the graphic on the control's own object, because the control
// tints it itself.
void SelectableStateColorReflector::FindTargets() {
    Targets = Object()->GetAllInChildren<engine::Graphic>(true);
    std::erase(Targets, Get<engine::Graphic>());
    std::erase_if(Targets, [this](const auto& graphic) { return Contains(IgnoreTargets, graphic); });
}

void SelectableStateColorReflector::OnFirstFrame() {
    if (AutoTarget) FindTargets();
    SetColors(true);
}

void SelectableStateColorReflector::SetColors(bool instant) {
    struct StateTint {
        const engine::Color& color;
        const Graphics& ignoredTargets;
    };
    // Falls back to the component's own Colors if there is no control to take them from.
    const engine::StateColors& colors = UseTargetColor && Monitor() ? Monitor()->Colors : Colors;
    // Indexed by SelectionState.
    const StateTint tints[] = {
        {colors.Normal, IgnoreNormalTargets},
        {colors.Highlighted, IgnoreHighlightedTargets},
        {colors.Pressed, IgnorePressedTargets},
        {colors.Disabled, IgnoreDisableTargets},
    };
    const StateTint& tint = tints[static_cast<std::size_t>(CurrentSelectionState())];
    // A toggle that is on replaces only the colour. The state still selects the list of ignored
    // graphics, and the multiplier still applies.
    const engine::Color color((CurrentToggleIsOn() ? ToggleIsOnColor : tint.color) * colors.Multiplier);

    for (const auto& graphic : Targets) {
        // A skipped graphic isn't reset; it keeps the tint it got in an earlier state.
        if (!graphic || Contains(tint.ignoredTargets, graphic)) continue;
        engine::Color newTint = color;
        if (Contains(IgnoreAlphaTargets, graphic)) newTint.a = graphic->GetTint().a;
        graphic->CrossFade(newTint, instant ? 0 : colors.FadeDuration);
    }
}

REGISTER_COMPONENT(SelectableStateColorReflector)

}  // namespace game
