/*
 * Asks the player to approve a training session before it consumes footballers and cash. Confirm
 * builds the dialog, fills in the cash before and after and one icon per material, then waits for
 * the answer. Pressing OK runs ConfirmWarnings, which requests the end of the dialog only once the
 * cash check and, if needed, the second question have passed.
 */
#include "game/footballers/training/TrainingSynthesisConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/cards/FootballerIcon.h"
#include "game/core/TextManager.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Task<bool> TrainingSynthesisConfirmDialog::Confirm(bool isEnhancement, TrainingRules::Footballer base,
                                                           TrainingRules::Footballers materials, int cost) {
    auto dialog = Make<TrainingSynthesisConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    dialog->TitleLabelText->SetText(TextOf(isEnhancement ? "TRAINING_WARNING_ENHANCE_VANISH_MATERIAL"
                                                         : "TRAINING_WARNING_LIMIT_BREAK_VANISH_MATERIAL"));
    const int cash = UserDataManager::Instance()->GetCashNum();
    dialog->BeforeCash->SetText(std::to_string(cash));
    dialog->AfterCash->SetText(std::to_string(cash - cost));
    for (const auto& material : materials) dialog->AddMaterial(material->id);

    // A limit break only consumes versions of the footballer himself, so there is no need to warn of them.
    const int personID = isEnhancement ? base->GetPersonId() : 0;
    // The lambda copies its captures and ConfirmWarnings takes the materials by value, so the list
    // stays valid across the waits inside that routine.
    dialog->SetWorkOnOK([=] { return dialog->ConfirmWarnings(materials, cost, personID); });
    co_return co_await dialog->Ask();
}

void TrainingSynthesisConfirmDialog::AddMaterial(int userFootballerID) {
    auto slot = engine::SceneObject::New("Material" + std::to_string(userFootballerID), MaterialListParent);
    slot->transform.MakeRect();
    auto card = engine::Instantiate<FootballerIcon>("UI/Icon/Prefabs/FootballerIcon", slot);
    card->transform().SetLocalScale(glm::vec3(0.8f));
    card->SetupWithUserData(FootballerIcon::ViewType::Training, userFootballerID, FootballerSortType::Non,
                            FootballerGridPositionType::None, TeamType::None);
}

// Closes the dialog if the player has enough cash. If any of the materials are valuable, the player must
// confirm the training again first.
engine::Routine TrainingSynthesisConfirmDialog::ConfirmWarnings(TrainingRules::Footballers materials,
                                                                int cost, int personID) {
    // Reads the cash again at the moment of the press instead of relying on the displayed amount.
    // A cost equal to the cash passes: with a cost of 500, 500 goes on, while 499 shows the
    // message and returns without requesting the end.
    if (UserDataManager::Instance()->GetCashNum() < cost) {
        co_await CommonDialog::ShowMessage(TextOf("TRAINING_NOTHING_CASH"));
        co_return;
    }

    constexpr int minLimitBreaks = 1;
    const std::string warnings =
        WarningConfirmDialog::CheckMaterialWarning(materials, minLimitBreaks, personID);
    // Stays true if there is nothing to warn of, so the dialog ends without a second question. If
    // the player declines, no end is requested.
    bool isConfirmed = true;
    if (!warnings.empty())
        isConfirmed = co_await WarningConfirmDialog::Confirm("TRAINING_WARNING_MATERIAL_FOOTBALLER", warnings,
                                                             "TRAINING_WARNING_REARY_ENHANCE");
    if (isConfirmed) RequestEnd(ButtonAreaType::OK);
}

REGISTER_COMPONENT(TrainingSynthesisConfirmDialog)

}  // namespace game
