#include "game/net/ErrorDialog.h"

#include "game/ui/dialog/CommonDialog.h"

namespace game {
namespace {

using Area = ButtonDialog::ButtonAreaType;

void SetButton(CommonDialog& dialog, Area area, const std::string& textID) {
    if (textID.empty()) return;

    const bool isDismissal = textID == "COMMON_BUTTON_CANCEL" || textID == "COMMON_BUTTON_CLOSE";
    dialog.SetButtonWithTextID(area, ButtonCaller::ButtonType::Label_Normal_M,
                               isDismissal ? UISoundType::Cancel : UISoundType::OK, textID);
}

}  // namespace

engine::Ptr<engine::RefCounted> ErrorDialog::Show() const {
    if (Open) {
        Open(*this);
        return nullptr;
    }

    // If the dialog has only one button, its action runs regardless of how the dialog is closed.
    const auto& firstAction = first.action ? first.action : cancel.action;
    const auto& cancelAction = cancel.action ? cancel.action : first.action;
    auto onEnded = [firstAction, cancelAction](ButtonDialog& dialog) {
        const auto& action = dialog.Result == Area::Cancel ? cancelAction : firstAction;
        if (action) action();
    };
    const auto dialogSize =
        size == Size::Medium ? Dialog::SizeType::CommonMidium : Dialog::SizeType::CommonSmall;
    auto dialog = CommonDialog::SystemGenerate(dialogSize, onEnded);

    dialog->SetTitle(title);
    dialog->SetText(text);
    dialog->SetButtons(false);  // hides all buttons; SetButton shows those that have a label
    SetButton(*dialog, Area::Area1, first.textID);
    SetButton(*dialog, Area::Area3, cancel.textID);
    dialog->RequestBegin();
    return dialog;
}

}  // namespace game
