#include "game/settings/pages/NewsDialog.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"

namespace game {

engine::Ptr<NewsDialog> NewsDialog::Generate(EndedDelegate onEnded) {
    return MakeFor<NewsDialog>(PageType::New, std::move(onEnded));
}

void NewsDialog::OnCreated() {
    WebviewDialog::OnCreated();
    if (CheckBoxToggle)
        CheckBoxToggle->Set(SaveDataUtility::GetInt(SaveDataUtility::KeyNewsOneDayCheck) == 1);
}

void NewsDialog::OnCategoryChanged(engine::Ptr<SwitchSet> switchSet) {
    if (switchSet->GetActive() == NowCategory) return;
    NowCategory = switchSet->GetActive();
    // The page types of the categories are consecutive numbers.
    StartRoutine(WebviewReload(static_cast<int>(PageType::First) + NowCategory));
}

// Saves the state of the check box and closes the dialog.
void NewsDialog::OnClickCancelButton() {
    if (CheckBoxToggle) {
        SaveDataUtility::Set(SaveDataUtility::KeyNewsOneDayCheck, CheckBoxToggle->IsOn ? 1 : 0);
        SaveDataUtility::SaveUserData();
    }
    WebviewDialog::OnClickCancelButton();
}

void NewsDialog::CloseTheDialog() {
    if (!Selected) OnClickCancelButton();
}

REGISTER_COMPONENT(NewsDialog)

}  // namespace game
