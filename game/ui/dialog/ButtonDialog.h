#pragma once
#include <functional>

#include "game/ui/dialog/ButtonDialogBaseHelper.h"
#include "game/ui/dialog/Dialog.h"

namespace game {

// A dialog with up to three buttons. The first button is the positive answer, the third one cancels. Result
// is the button that was pressed. Set up the buttons before opening the dialog. While it is open, they can
// only be enabled and disabled.
class ButtonDialog : public Dialog {
public:
    enum class ButtonAreaType {
        Area1,
        Area2,
        Area3,
        End,
        Top = Area1,
        OK = Area1,
        Other = Area2,
        Cancel = Area3
    };
    using EndedDelegate = engine::Action<ButtonDialog&>;
    using SelectedDelegate = std::function<bool(ButtonDialog&)>;  // returns false to keep the dialog open

    static engine::Ptr<ButtonDialog> Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                              SelectedDelegate onSelected = nullptr);

    // Creates a dialog of class T with the size specified in its prefab. The caller then sets up the content
    // and opens the dialog with Ask, Show or RequestBegin.
    enum class Buttons { None, OK, Selection, Close };
    template <class T>
    static engine::Ptr<T> Make(Buttons buttons, EndedDelegate onEnded = nullptr,
                               SelectedDelegate onSelected = nullptr) {
        auto dialog = Dialog::Generate<T>();
        dialog->SetupStandard(buttons, std::move(onEnded), std::move(onSelected));
        return dialog;
    }
    engine::Task<bool> Ask();  // opens the dialog and returns true if the player presses OK

    // Sets a task that runs when OK is pressed. If the task succeeds, it must close the dialog with
    // RequestEnd. Buttons and the back key are ignored while it is running.
    void SetWorkOnOK(std::function<engine::Routine()> work);
    // Runs a task, for example when the player uses a control in the dialog's content. Does nothing if
    // another task is still running.
    void RunIfIdle(engine::Routine work);
    bool IsWorking() const { return runningWork.IsRunning(); }

    ButtonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);

    // Show the standard buttons: only OK, OK and Cancel, or only Close.
    ButtonDialog& SetupButtonOK();
    ButtonDialog& SetupButtonSelection();
    ButtonDialog& SetupButtonClose();

    // Shows or hides a button. If it is shown, the container of all buttons is also shown.
    void SetButton(ButtonAreaType area, bool visible);
    void SetButtons(bool visible);  // shows or hides all buttons and their container
    void SetButtonContainer(bool visible);
    void SetButtonWithTextID(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                             const std::string& textID);
    void SetButtonWithText(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                           const std::string& text);
    // Changes the label of a button, but not its type or sound.
    void SetButtonText(ButtonAreaType area, const std::string& textID);
    void SetButtonInteractable(ButtonAreaType area, bool interactable);
    // Enables or disables a button while the dialog is open. Before opening the dialog, use
    // SetButtonInteractable.
    void SetUIButtonInteractable(ButtonAreaType area, bool interactable);

    const ObjectPtr& GetDirectArea() const;
    const ObjectPtr& GetDocumentArea() const;

    ButtonAreaType Result = ButtonAreaType::Area1;
    SelectedDelegate OnSelected;

    using Dialog::RequestEnd;
    void RequestEnd(ButtonAreaType result);
    void CloseTheDialog() override;
    void OnButton(int buttonAreaTypeValue);

    void OnCreatedBase(std::string name, ObjectPtr instance) override;
    // Clears OnSelected, because the callback may refer to this dialog and create a reference cycle.
    void OnDestroyed() override { OnSelected = nullptr; }

protected:
    engine::Routine OnRegisted() override;

private:
    void SetupStandard(Buttons buttons, EndedDelegate onEnded, SelectedDelegate onSelected);
    const engine::Ptr<ButtonCaller>& PlaceholderOf(ButtonAreaType area) const;

    engine::Ptr<game::ButtonDialogBaseHelper> ButtonDialogBaseHelper;
    engine::RoutineHandle runningWork;

    BOOST_DESCRIBE_CLASS(ButtonDialog, (Dialog), (OnButton), (), (ButtonDialogBaseHelper))
};

}  // namespace game
