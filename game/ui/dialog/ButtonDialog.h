#pragma once
#include <functional>

#include "game/ui/dialog/ButtonDialogBaseHelper.h"
#include "game/ui/dialog/Dialog.h"

namespace game {

// A dialog with up to three buttons, the first of which is the positive answer and the last the cancel. The
// button that ended it is its result. Buttons are set up before it opens; later they can only be switched on
// and off.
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
    using SelectedDelegate = std::function<bool(ButtonDialog&)>;  // false refuses the press

    static engine::Ptr<ButtonDialog> Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                              SelectedDelegate onSelected = nullptr);

    // Makes a dialog of its own class; the size is the prefab's. Then set up its content, and await Ask or
    // Show, or let RequestBegin open it.
    enum class Buttons { None, OK, Selection, Close };
    template <class T>
    static engine::Ptr<T> Make(Buttons buttons, EndedDelegate onEnded = nullptr,
                               SelectedDelegate onSelected = nullptr) {
        auto dialog = Dialog::Generate<T>();
        dialog->SetupUsual(buttons, std::move(onEnded), std::move(onSelected));
        return dialog;
    }
    engine::Answer<bool> Ask();  // opens it; whether the positive answer was given

    // The positive answer starts that work, which ends the dialog when all is well. Meanwhile neither a
    // button nor the back key counts.
    void SetWorkOnOK(std::function<engine::Routine()> work);
    void Work(engine::Routine work);  // of other controls; nothing when there is work already
    bool IsWorking() const { return working.IsRunning(); }

    ButtonDialog& SetupBase(std::optional<SizeType> sizeType, EndedDelegate onEnded,
                            SelectedDelegate onSelected);

    // Usual sets of buttons.
    ButtonDialog& SetupButtonOK();
    ButtonDialog& SetupButtonSelection();
    ButtonDialog& SetupButtonClose();

    void SetButton(ButtonAreaType area, bool visible);  // showing one shows the row
    void SetButtons(bool visible);                      // and the row
    void SetButtonContainer(bool visible);
    void SetButtonWithTextID(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                             const std::string& textID);
    void SetButtonWithText(ButtonAreaType area, ButtonCaller::ButtonType buttonType, UISoundType clickSound,
                           const std::string& text);
    void SetButtonText(ButtonAreaType area, const std::string& textID);  // of one that is there already
    void SetButtonInteractable(ButtonAreaType area, bool interactable);
    void SetUIButtonInteractable(ButtonAreaType area, bool interactable);  // once it is made

    const ObjectPtr& GetDirectArea() const;
    const ObjectPtr& GetDocumentArea() const;

    ButtonAreaType Result = ButtonAreaType::Area1;
    SelectedDelegate OnSelected;

    using Dialog::RequestEnd;
    void RequestEnd(ButtonAreaType result);
    void CloseTheDialog() override;
    void OnButton(int buttonAreaTypeValue);

    void OnCreatedBase(std::string name, ObjectPtr instance) override;
    void OnDestroyed() override { OnSelected = nullptr; }  // may hold the dialog

protected:
    engine::Routine OnRegisted() override;

private:
    engine::Routine WorkUnderMask(engine::Routine work);
    void SetupUsual(Buttons buttons, EndedDelegate onEnded, SelectedDelegate onSelected);
    const engine::Ptr<ButtonCaller>& Caller(ButtonAreaType area) const;

    engine::Ptr<game::ButtonDialogBaseHelper> ButtonDialogBaseHelper;
    engine::RoutineHandle working;

    BOOST_DESCRIBE_CLASS(ButtonDialog, (Dialog), (OnButton), (), (ButtonDialogBaseHelper))
};

}  // namespace game
