#include "game/footballers/training/TrainingSynthesisConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/cards/FootballerIcon.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/footballers/WarningConfirmDialog.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Answer<bool> TrainingSynthesisConfirmDialog::Confirm(bool isEnhancement,
                                                             TrainingRules::Footballer base,
                                                             TrainingRules::Footballers materials, int cost) {
    auto dialog = Make<TrainingSynthesisConfirmDialog>(Buttons::Selection);
    dialog->SetSize(960, 622);
    dialog->TitleLabelText->SetText(
        TextManager::Instance().GetString(isEnhancement ? "TRAINING_WARNING_ENHANCE_VANISH_MATERIAL"
                                                        : "TRAINING_WARNING_LIMIT_BREAK_VANISH_MATERIAL"));
    const int cash = UserDataManager::Instance()->GetCashNum();
    dialog->BeforeCash->SetText(Utility::Separate(cash));
    dialog->AfterCash->SetText(Utility::Separate(cash - cost));
    for (const auto& material : materials) {
        auto place =
            engine::SceneObject::New("Material" + std::to_string(material->id), dialog->MaterialListParent);
        place->transform.MakeRect();
        auto card = engine::Instantiate<FootballerIcon>("UI/Icon/Prefabs/FootballerIcon", place);
        card->transform().SetLocalScale(glm::vec3(0.8f));
        card->SetupWithUserData(FootballerIcon::ViewType::Training, material->id, FootballerSortType::Non,
                                FootballerGridPositionType::None, TeamType::None);
    }
    const int personID = isEnhancement ? base->GetPersonId() : 0;
    dialog->SetWorkOnOK([=] { return dialog->Check(materials, cost, personID); });
    co_return co_await dialog->Ask();
}

engine::Routine TrainingSynthesisConfirmDialog::Check(TrainingRules::Footballers materials, int cost,
                                                      int personID) {
    if (UserDataManager::Instance()->GetCashNum() < cost) {
        co_await CommonDialog::Tell(TextManager::Instance().GetString("TRAINING_NOTHING_CASH"));
        co_return;
    }
    const std::string warnings = WarningConfirmDialog::CheckMaterialWarning(materials, 1, personID);
    bool isSure = true;
    if (!warnings.empty())
        isSure = co_await WarningConfirmDialog::Confirm("TRAINING_WARNING_MATERIAL_FOOTBALLER", warnings,
                                                        "TRAINING_WARNING_REARY_ENHANCE");
    if (isSure) RequestEnd(ButtonAreaType::OK);
}

REGISTER_COMPONENT(TrainingSynthesisConfirmDialog)

}  // namespace game
