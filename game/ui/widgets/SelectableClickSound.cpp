/*
 * Plays the chosen sound on a click. Without a Selectable on the object it always plays; otherwise
 * the control must be enabled and interactable.
 */
#include "game/ui/widgets/SelectableClickSound.h"

#include "engine/core/Register.h"
#include "engine/ui/Selectable.h"

namespace game {

void SelectableClickSound::OnPointerClick(engine::PointerEvent&) {
    auto control = Get<engine::Selectable>();
    if (!control || (control->IsEnabled() && control->IsInteractable()))
        SoundPlayID = UISoundTypeExtensions::Play(Sound);
}

REGISTER_COMPONENT(SelectableClickSound)

}  // namespace game
