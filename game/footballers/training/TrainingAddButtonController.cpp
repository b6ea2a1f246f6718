/*
 * Switches a training slot between its plus sign and a footballer's icon, depending on whether the
 * ID is 0.
 */
#include "game/footballers/training/TrainingAddButtonController.h"

#include "engine/core/Register.h"

namespace game {

void TrainingAddButtonController::SetFootballerIcon(int userFootballerID) {
    PlusButton->SetActive(userFootballerID == 0);
    FootballerIcon->Object()->SetActive(userFootballerID != 0);
    // An empty slot only hides the icon, since there is no footballer to load.
    if (userFootballerID)
        FootballerIcon->SetupWithUserData(FootballerIcon::ViewType::Training, userFootballerID,
                                          FootballerSortType::Non, FootballerGridPositionType::None,
                                          TeamType::None);
}

REGISTER_COMPONENT(TrainingAddButtonController)

}  // namespace game
