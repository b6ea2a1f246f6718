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

    static constexpr const char* PrefabPath = "UI/Dialog/Prefabs/ButtonDialog";
    static engine::Ptr<ButtonDialog> Generate(SizeType sizeType, EndedDelegate onEnded = nullptr,
                                              SelectedDelegate onSelected = nullptr);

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
    const engine::Ptr<ButtonCaller>& Caller(ButtonAreaType area) const;

    engine::Ptr<game::ButtonDialogBaseHelper> ButtonDialogBaseHelper;

    BOOST_DESCRIBE_CLASS(ButtonDialog, (Dialog), (OnButton), (), (ButtonDialogBaseHelper))
};

}  // namespace game
