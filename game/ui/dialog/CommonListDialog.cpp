/*
 * Creates a dialog around rows that the caller has built, and delays its opening until listRoutine
 * has finished.
 */
#include "game/ui/dialog/CommonListDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Ptr<CommonListDialog> CommonListDialog::GenerateForHistroyList(
    const std::string& title, const std::vector<ObjectPtr>& listObject, EndedDelegate onEnded,
    SelectedDelegate onSelected) {
    auto dialog = Dialog::Generate<CommonListDialog>();
    if (!dialog) return nullptr;
    dialog->SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    dialog->SetupButtonClose();
    dialog->Nothing->SetActive(listObject.empty());
    dialog->Title->SetText(title);
    // The rows become children of ListView, in the order of the vector.
    for (const ObjectPtr& row : listObject) row->SetParent(dialog->ListView, engine::Keep::WorldPlacement);
    return dialog;
}

engine::Routine CommonListDialog::OnRegisted() {
    // Dialog::OpenPreprocess awaits this hook before the opening animation, so the player doesn't
    // see a half-filled list.
    co_await ButtonDialog::OnRegisted();
    co_await engine::Until([this] { return !listRoutine.IsRunning(); });
}

void CommonListDialog::AbortProcess() {
    listRoutine.Stop();
    listRoutine = {};
}

REGISTER_COMPONENT(CommonListDialog)

}  // namespace game
