#pragma once
#include <functional>

#include "game/ui/dialog/ButtonDialogBaseHelper.h"
#include "game/ui/dialog/Dialog.h"

namespace game {

// A dialog with up to three buttons. The first button is the positive answer, the last one cancels. Result is
// the button that was pressed. Set up the buttons before opening the dialog; after that, they can only be
// enabled and disabled.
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
    using SelectedDelegate = std::function<bool(ButtonDialog&)>;  // return false to keep the dialog open

    static engine::Ptr<ButtonDialog> Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                              SelectedDelegate onSelected = nullptr);

    // Creates a dialog of class T with the size specified by its prefab. Set up its content, then await Ask
    // or Show, or call RequestBegin.
    enum class Buttons { None, OK, Selection, Close };
    template <class T>
    static engine::Ptr<T> Make(Buttons buttons, EndedDelegate onEnded = nullptr,
                               SelectedDelegate onSelected = nullptr) {
        auto dialog = Dialog::Generate<T>();
        dialog->SetupStandard(buttons, std::move(onEnded), std::move(onSelected));
        return dialog;
    }
    engine::Task<bool> Ask();  // opens the dialog and returns true if the answer was positive

    // Sets a task that runs when OK is pressed. If it succeeds, it must close the dialog with RequestEnd.
    // Buttons and the back key are ignored while it is running.
    void SetWorkOnOK(std::function<engine::Routine()> work);
    void RunIfIdle(engine::Routine work);  // for tasks of other controls; ignored while one is running
    bool IsWorking() const { return working.IsRunning(); }

    ButtonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);

    // Standard sets of buttons.
    ButtonDialog& SetupButtonOK();
    ButtonDialog& SetupButtonSelection();
    ButtonDialog& SetupButtonClose();

    void SetButton(ButtonAreaType area, bool visible);  // true also shows the container
    void SetButtons(bool visible);                      // all buttons and their container
    void SetButtonContainer(bool visible);
    void SetButtonWithTextID(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                             const std::string& textID);
    void SetButtonWithText(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                           const std::string& text);
    void SetButtonText(ButtonAreaType area, const std::string& textID);  // keeps the button's other settings
    void SetButtonInteractable(ButtonAreaType area, bool interactable);
    void SetUIButtonInteractable(ButtonAreaType area, bool interactable);  // after the dialog has opened

    const ObjectPtr& GetDirectArea() const;
    const ObjectPtr& GetDocumentArea() const;

    ButtonAreaType Result = ButtonAreaType::Area1;
    SelectedDelegate OnSelected;

    using Dialog::RequestEnd;
    void RequestEnd(ButtonAreaType result);
    void CloseTheDialog() override;
    void OnButton(int buttonAreaTypeValue);

    void OnCreatedBase(std::string name, ObjectPtr instance) override;
    void OnDestroyed() override { OnSelected = nullptr; }  // the callback may own a reference to the dialog

protected:
    engine::Routine OnRegisted() override;

private:
    engine::Routine RunWorkUnderMask(engine::Routine work);
    void SetupStandard(Buttons buttons, EndedDelegate onEnded, SelectedDelegate onSelected);
    const engine::Ptr<ButtonCaller>& Caller(ButtonAreaType area) const;

    engine::Ptr<game::ButtonDialogBaseHelper> ButtonDialogBaseHelper;
    engine::RoutineHandle working;

    BOOST_DESCRIBE_CLASS(ButtonDialog, (Dialog), (OnButton), (), (ButtonDialogBaseHelper))
};

}  // namespace game
