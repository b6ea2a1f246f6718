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
    const engine::StateColors& colors = UseTargetColor && Monitor() ? Monitor()->Colors : Colors;
    engine::Color color(0, 0, 0);
    const Graphics* ignored = nullptr;
    switch (CurrentSelectionState()) {
        case SelectionState::Normal:
            color = colors.Normal;
            ignored = &IgnoreNormalTargets;
            break;
        case SelectionState::Highlighted:
            color = colors.Highlighted;
            ignored = &IgnoreHighlightedTargets;
            break;
        case SelectionState::Pressed:
            color = colors.Pressed;
            ignored = &IgnorePressedTargets;
            break;
        case SelectionState::Disabled:
            color = colors.Disabled;
            ignored = &IgnoreDisableTargets;
            break;
    }
    if (CurrentToggleIsOn()) color = ToggleIsOnColor;
    color = engine::Color(color * colors.Multiplier);
    for (const auto& graphic : Targets) {
        if (!graphic || Contains(*ignored, graphic)) continue;
        engine::Color tint = color;
        if (Contains(IgnoreAlphaTargets, graphic)) tint.a = graphic->GetTint().a;
        graphic->CrossFade(tint, instant ? 0 : colors.FadeDuration);
    }
}

REGISTER_COMPONENT(SelectableStateColorReflector)

}  // namespace game
