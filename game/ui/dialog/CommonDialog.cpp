#include "game/ui/dialog/CommonDialog.h"

#include "engine/core/Register.h"

namespace game {
namespace {

using Ptr = CommonDialog::DialogPtr;

Ptr WithText(Ptr dialog, const std::string& text, ButtonDialog& (ButtonDialog::*setupButtons)()) {
    if (!dialog) return nullptr;
    dialog->SetText(text);
    (dialog.Raw()->*setupButtons)();
    return dialog;
}

Ptr AsSystemDialog(Ptr dialog) {
    if (dialog) dialog->System = true;
    return dialog;
}

}  // namespace

Ptr CommonDialog::Generate(SizeType sizeType, EndedDelegate onEnded, SelectedDelegate onSelected) {
    Ptr dialog = Dialog::Generate<CommonDialog>();
    if (dialog) dialog->SetupBase(sizeType, std::move(onEnded), std::move(onSelected));
    return dialog;
}

engine::Routine CommonDialog::ShowMessage(std::string text) { co_await GenerateOK(text)->Show(); }
engine::Task<bool> CommonDialog::Ask(std::string text) { co_return co_await GenerateSelection(text)->Ask(); }

Ptr CommonDialog::GenerateSelection(const std::string& text, EndedDelegate onEnded,
                                    SelectedDelegate onSelected) {
    return WithText(Generate(SizeType::CommonSmall, std::move(onEnded), std::move(onSelected)), text,
                    &ButtonDialog::SetupButtonSelection);
}

Ptr CommonDialog::GenerateOK(const std::string& text, EndedDelegate onEnded, SelectedDelegate onSelected) {
    return WithText(Generate(SizeType::CommonSmall, std::move(onEnded), std::move(onSelected)), text,
                    &ButtonDialog::SetupButtonOK);
}

Ptr CommonDialog::GenerateClose(const std::string& text, EndedDelegate onEnded, SelectedDelegate onSelected) {
    return WithText(Generate(SizeType::CommonSmall, std::move(onEnded), std::move(onSelected)), text,
                    &ButtonDialog::SetupButtonClose);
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
    ButtonDialog::SetupBase(sizeType, std::move(onEnded), std::move(onSelected));
    SetTitle(GetSize() != SizeType::CommonSmall);
    return *this;
}

void CommonDialog::SetText(const std::string& label) { Text->SetText(label); }
void CommonDialog::SetTitle(const std::string& label) { Title->SetText(label); }
void CommonDialog::SetTitle(bool visible) { Title->Object()->Parent()->SetActive(visible); }

REGISTER_COMPONENT(CommonDialog)

}  // namespace game
