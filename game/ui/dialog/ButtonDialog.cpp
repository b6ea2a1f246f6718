/*
 * Implements a dialog whose buttons are configured as placeholders and turned into real buttons
 * when the dialog is registered. A press arrives in OnButton, which stores the button in Result
 * and asks OnSelected whether the dialog may close. Result is always written before the callback
 * or the request to end, so both can rely on it. While a task started by RunIfIdle is running,
 * presses and the back key are dropped, and the task itself decides whether to end the dialog.
 */
#include "game/ui/dialog/ButtonDialog.h"

#include "engine/core/Register.h"

namespace game {

using Area = ButtonDialog::ButtonAreaType;
using ButtonType = ButtonCaller::ButtonType;

engine::Ptr<ButtonDialog> ButtonDialog::Generate(SizeType sizeType, EndedDelegate onEnded,
                                                 SelectedDelegate onSelected) {
    // Generate may return null, which is passed on to the caller.
    auto dialog = Dialog::Generate<ButtonDialog>();
    if (dialog) dialog->SetupBase(sizeType, std::move(onEnded), std::move(onSelected));
    return dialog;
}

// Overwrites both callbacks and the visibility of the second button, so it has to come before
// SetWorkOnOK and any button setup. The small size has no room for three buttons and hides Area2.
ButtonDialog& ButtonDialog::SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                                      SelectedDelegate onSelected) {
    Dialog::SetupBase(sizeType);
    Result = Area::Area1;
    OnEnded = nullptr;
    // The base class passes a Dialog, so the callback is wrapped to receive a ButtonDialog. An
    // empty callback isn't wrapped, which leaves OnEnded null.
    if (onEnded)
        OnEnded = [ended = std::move(onEnded)](Dialog& dialog) { ended(static_cast<ButtonDialog&>(dialog)); };
    OnSelected = std::move(onSelected);
    const bool hasRoomForThreeButtons = GetSize() != SizeType::CommonSmall;
    SetButton(Area::Area2, hasRoomForThreeButtons);
    return *this;
}

void ButtonDialog::SetupStandard(Buttons buttons, EndedDelegate onEnded, SelectedDelegate onSelected) {
    // Must come first: SetupBase can show Area2 and with it the container, which the cases below
    // then hide or rearrange.
    SetupBase(std::nullopt, std::move(onEnded), std::move(onSelected));
    switch (buttons) {
        case Buttons::None:
            SetButtonContainer(false);
            break;
        case Buttons::OK:
            SetupButtonOK();
            break;
        case Buttons::Selection:
            SetupButtonSelection();
            break;
        case Buttons::Close:
            SetupButtonClose();
            break;
    }
}

engine::Task<bool> ButtonDialog::Ask() {
    co_await Show();
    co_return Result == Area::OK;
}

// Replaces the OnSelected passed during setup. Each press of OK calls work again for a new
// routine, so the player can retry if the previous one ended without closing the dialog. Any other
// button returns true and closes the dialog at once.
void ButtonDialog::SetWorkOnOK(std::function<engine::Routine()> work) {
    OnSelected = [this, work = std::move(work)](ButtonDialog&) {
        const bool isOK = Result == Area::OK;
        if (isOK) RunIfIdle(work());
        return !isOK;  // after OK, the task closes the dialog
    };
}

void ButtonDialog::RunIfIdle(engine::Routine work) {
    // The handle stored here is what IsWorking checks. It blocks input and further tasks until the
    // routine has finished.
    if (!IsWorking()) runningWork = StartRoutine(RunWorkUnderMask(std::move(work)));
}

ButtonDialog& ButtonDialog::SetupButtonOK() {
    SetButtons(false);
    SetButtonWithTextID(Area::Area1, ButtonType::Label_Positive_M, UISoundType::OK, "COMMON_BUTTON_OK");
    return *this;
}

ButtonDialog& ButtonDialog::SetupButtonSelection() {
    // SetupButtonOK hides all buttons first, so it must run before the cancel button is shown.
    // Area2 stays hidden.
    SetupButtonOK();
    SetButtonWithTextID(Area::Area3, ButtonType::Label_Normal_M, UISoundType::Cancel, "COMMON_BUTTON_CANCEL");
    return *this;
}

ButtonDialog& ButtonDialog::SetupButtonClose() {
    SetButtons(false);
    SetButtonWithTextID(Area::Area3, ButtonType::Label_Normal_M, UISoundType::Cancel, "COMMON_BUTTON_CLOSE");
    return *this;
}

// The values of Area1 to Area3, 0 to 2, serve as indices into Buttons. End is only a count and has
// no placeholder.
const engine::Ptr<ButtonCaller>& ButtonDialog::PlaceholderOf(Area area) const {
    return ButtonDialogBaseHelper->Buttons.at(static_cast<std::size_t>(area));
}

void ButtonDialog::SetButton(Area area, bool visible) {
    PlaceholderOf(area)->Object()->SetActive(visible);
    if (visible) SetButtonContainer(true);
}

void ButtonDialog::SetButtons(bool visible) {
    for (Area area : {Area::Area1, Area::Area2, Area::Area3}) SetButton(area, visible);
    // Needed for hiding, because SetButton shows the container but never hides it.
    SetButtonContainer(visible);
}

void ButtonDialog::SetButtonContainer(bool visible) {
    ButtonDialogBaseHelper->ButtonContainer()->SetActive(visible);
}

void ButtonDialog::SetButtonWithTextID(Area area, ButtonType buttonType, UISoundType clickSound,
                                       const std::string& textID) {
    SetButton(area, true);
    PlaceholderOf(area)->SetButtonType(buttonType);
    PlaceholderOf(area)->SetClickSound(clickSound);
    PlaceholderOf(area)->SetSourceTextID(textID);
}

// Goes through SetButtonWithTextID to show the button and set its type and sound, and then assigns
// the literal text last.
void ButtonDialog::SetButtonWithText(Area area, ButtonType buttonType, UISoundType clickSound,
                                     const std::string& text) {
    SetButtonWithTextID(area, buttonType, clickSound, "");
    PlaceholderOf(area)->SetSourceText(text);
}

void ButtonDialog::SetButtonText(Area area, const std::string& textID) {
    PlaceholderOf(area)->SetSourceTextID(textID);
}

// Also shows the button, even when disabling it.
void ButtonDialog::SetButtonInteractable(Area area, bool interactable) {
    SetButton(area, true);
    PlaceholderOf(area)->SetInteractable(interactable);
}

void ButtonDialog::SetUIButtonInteractable(Area area, bool interactable) {
    // The entry may be null, for instance if no button was created for this area. The call then
    // does nothing.
    if (const auto& button = ButtonDialogBaseHelper->UIButtons.at(static_cast<std::size_t>(area)))
        button->SetInteractable(interactable);
}

const Dialog::ObjectPtr& ButtonDialog::GetDirectArea() const { return ButtonDialogBaseHelper->DirectArea; }
const Dialog::ObjectPtr& ButtonDialog::GetDocumentArea() const {
    return ButtonDialogBaseHelper->DocumentArea;
}

// Closes the dialog without asking OnSelected. The back key takes this path too.
void ButtonDialog::RequestEnd(Area result) {
    Result = result;
    Dialog::RequestEnd();
}

// Handles the back key. Ignores it while the dialog is closing and while a task is running, because the
// player must see the result of the task.
void ButtonDialog::CloseTheDialog() {
    if (!Selected && !IsWorking()) RequestEnd(Area::Cancel);
}

void ButtonDialog::OnButton(int buttonAreaTypeValue) {
    if (Selected || IsWorking()) return;
    // Stored before the callback runs, because callbacks such as the one from SetWorkOnOK read it.
    // If the callback returns false, the value remains until the next press.
    Result = static_cast<Area>(buttonAreaTypeValue);
    const bool mayClose = !OnSelected || OnSelected(*this);
    if (mayClose) Dialog::RequestEnd();
}

void ButtonDialog::OnCreatedBase(std::string name, ObjectPtr instance) {
    // Has to precede the base call, which takes over the instance by move.
    if (instance) ButtonDialogBaseHelper = instance->GetInChildren<game::ButtonDialogBaseHelper>();
    if (ButtonDialogBaseHelper) ButtonDialogBaseHelper->OnButtonOriginal = {this, &ButtonDialog::OnButton};
    Dialog::OnCreatedBase(std::move(name), std::move(instance));
}

// Replaces the placeholders with buttons. Hidden buttons aren't created, because ButtonCaller::Play ignores
// inactive placeholders.
engine::Routine ButtonDialog::OnRegisted() {
    co_await Dialog::OnRegisted();
    // Iterates over a copy, so the loop stays valid even if Buttons changes while the placeholders
    // are being replaced.
    for (const auto& placeholder : std::vector(ButtonDialogBaseHelper->Buttons)) placeholder->Play();
}

REGISTER_COMPONENT(ButtonDialog)

}  // namespace game
