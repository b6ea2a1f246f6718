/*
 * Builds message and question dialogs in layers. Generate creates the object and runs SetupBase,
 * GenerateSmall adds the text, and the functions above it add the buttons and, for system dialogs,
 * the System flag. These layers pass a null dialog on, so their callers get null if the creation
 * failed. ShowMessage and Ask use the same functions and then wait for the player.
 */
#include "game/ui/dialog/CommonDialog.h"

#include "engine/core/Register.h"

namespace game {
namespace {

using Ptr = CommonDialog::DialogPtr;

Ptr GenerateSmall(const std::string& text, CommonDialog::EndedDelegate onEnded,
                  CommonDialog::SelectedDelegate onSelected) {
    Ptr dialog =
        CommonDialog::Generate(Dialog::SizeType::CommonSmall, std::move(onEnded), std::move(onSelected));
    if (dialog) dialog->SetText(text);
    return dialog;
}

Ptr AsSystemDialog(Ptr dialog) {
    // DialogController::Regist reads this flag when the dialog opens and chooses the parent object
    // by it, so setting it after the setup is early enough.
    if (dialog) dialog->System = true;
    return dialog;
}

}  // namespace

Ptr CommonDialog::Generate(SizeType sizeType, EndedDelegate onEnded, SelectedDelegate onSelected) {
    Ptr dialog = Dialog::Generate<CommonDialog>();
    if (dialog) dialog->SetupBase(sizeType, std::move(onEnded), std::move(onSelected));
    return dialog;
}

// The strings are passed by value because a coroutine can outlive the strings of its caller.
engine::Routine CommonDialog::ShowMessage(std::string text, std::string title) {
    auto dialog = GenerateOK(text);
    // GenerateOK makes a small dialog, whose title bar is hidden. SetTitle(title) alone would
    // change a text that nobody sees.
    if (!title.empty()) dialog->ShowTitle(title);
    co_await dialog->Show();
}

engine::Task<bool> CommonDialog::Ask(std::string text) { co_return co_await GenerateSelection(text)->Ask(); }

Ptr CommonDialog::GenerateSelection(const std::string& text, EndedDelegate onEnded,
                                    SelectedDelegate onSelected) {
    Ptr dialog = GenerateSmall(text, std::move(onEnded), std::move(onSelected));
    if (dialog) dialog->SetupButtonSelection();
    return dialog;
}

Ptr CommonDialog::GenerateOK(const std::string& text, EndedDelegate onEnded, SelectedDelegate onSelected) {
    Ptr dialog = GenerateSmall(text, std::move(onEnded), std::move(onSelected));
    if (dialog) dialog->SetupButtonOK();
    return dialog;
}

Ptr CommonDialog::GenerateClose(const std::string& text, EndedDelegate onEnded, SelectedDelegate onSelected) {
    Ptr dialog = GenerateSmall(text, std::move(onEnded), std::move(onSelected));
    if (dialog) dialog->SetupButtonClose();
    return dialog;
}

Ptr CommonDialog::SystemGenerate(SizeType sizeType, EndedDelegate onEnded, SelectedDelegate onSelected) {
    return AsSystemDialog(Generate(sizeType, std::move(onEnded), std::move(onSelected)));
}
Ptr CommonDialog::SystemGenerateSelection(const std::string& text, EndedDelegate onEnded,
                                          SelectedDelegate onSelected) {
    return AsSystemDialog(GenerateSelection(text, std::move(onEnded), std::move(onSelected)));
}
Ptr CommonDialog::SystemGenerateOK(const std::string& text, EndedDelegate onEnded,
                                   SelectedDelegate onSelected) {
    return AsSystemDialog(GenerateOK(text, std::move(onEnded), std::move(onSelected)));
}
Ptr CommonDialog::SystemGenerateClose(const std::string& text, EndedDelegate onEnded,
                                      SelectedDelegate onSelected) {
    return AsSystemDialog(GenerateClose(text, std::move(onEnded), std::move(onSelected)));
}

CommonDialog& CommonDialog::SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                                      SelectedDelegate onSelected) {
    // The base function must run first, because it determines the size that GetSize returns below.
    // The parameter can't be used for the check, as it may be empty.
    ButtonDialog::SetupBase(sizeType, std::move(onEnded), std::move(onSelected));
    SetTitle(GetSize() != SizeType::CommonSmall);
    return *this;
}

void CommonDialog::SetText(const std::string& label) { Text->SetText(label); }
void CommonDialog::SetTitle(const std::string& label) { Title->SetText(label); }
// Switches the parent, so that the whole bar disappears and not just its text.
void CommonDialog::SetTitle(bool visible) { Title->Object()->Parent()->SetActive(visible); }

void CommonDialog::ShowTitle(const std::string& label) {
    constexpr bool isVisible = true;
    SetTitle(isVisible);
    SetTitle(label);
}

REGISTER_COMPONENT(CommonDialog)

}  // namespace game
