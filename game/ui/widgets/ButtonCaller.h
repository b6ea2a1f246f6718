#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "game/core/UISoundType.h"
#include "game/ui/widgets/SimpleCaller.h"

namespace game {

// A placeholder that creates a standard button, tab or toggle with its label, image, sound and handlers. When
// a standard button is pressed, all standard buttons are briefly disabled to ignore double taps.
class ButtonCaller : public SimpleCaller {
public:
    enum class ButtonType {
        Non = -1,  // not a standard button: uses the prefab specified in SimpleCaller
        Label_Positive_S = 0,
        Label_Positive_M = 1,
        Label_Normal_S = 3,
        Label_Normal_M = 4,
        Label_Negative_S = 6,
        Label_Negative_M = 7,
        Icon_Direct = 10,  // an image without a label
        Icon_S = 12,
        Icon_M = 13,
        Icon_L = 14,
        Icon_Reversal_S = 15,  // like Icon_S, but mirrored
        Icon_Reversal_M = 16,
        SwitchLeft = 20,
        SwitchCenter = 21,
        SwitchRight = 22,
        SwitchLeft_Toggle = 23,
        SwitchCenter_Toggle = 24,
        SwitchRight_Toggle = 25,
        Sort = 30,
        LoginComfirmGuest = 31,
        LoginComfirmOther = 32,
        Tutorial_M = 33,
        ShopBuy = 34,
        HomeIcon_L = 35,
        MemberChangeInformationButton = 36,
    };
    using ClickEvent = engine::Event<>;
    using ToggleEvent = engine::Event<bool>;

    static constexpr int ButtonPrefabCount = 37;
    // The paths of the button prefabs, indexed by ButtonType. Null for unused values.
    static const std::array<const char*, ButtonPrefabCount> ButtonPrefabPath;

    ButtonType Button = ButtonType::Label_Normal_M;
    bool Interactable = true;
    UISoundType ClickSound = UISoundType::Tap;
    std::string SourceText;    // text of the label, if it isn't localized
    std::string SourceTextID;  // text key of the label, if it is localized
    engine::SpriteRef SourceImage;
    ClickEvent OnClick;
    bool IsOn = false;  // initial state of a toggle
    engine::Ptr<engine::ToggleGroup> Group;
    ToggleEvent OnValueChanged;

    // The following setters have no effect once the button has been created.
    void SetButtonType(ButtonType type) { Button = type; }
    void SetInteractable(bool value) { Interactable = value; }
    void SetClickSound(UISoundType sound) { ClickSound = sound; }
    void SetSourceText(std::string text);
    void SetSourceTextID(std::string textID);

    // The steps of creating a button, for widgets that create buttons without a ButtonCaller.
    static ObjectPtr DirectCreatePrefab(ButtonType buttonType);
    static void SetupCommon(const ObjectPtr& instance, ButtonType buttonType, bool interactable,
                            UISoundType clickSound, const std::string& sourceText,
                            const std::string& sourceTextID, const engine::SpriteRef& sourceImage);
    static void SetupButton(const ObjectPtr& instance, ButtonType buttonType, ClickEvent onClick);
    static void SetupToggle(const ObjectPtr& instance, ButtonType buttonType, bool isOn,
                            const engine::Ptr<engine::ToggleGroup>& group, ToggleEvent onValueChanged);

    // RepeatedGurad disables all standard buttons for RepeatedGuradTime seconds. Called after each press.
    static constexpr float RepeatedGuradTime = 0.2f;
    static inline std::vector<engine::Ptr<engine::Image>> AllButtonImages;
    static inline bool IsRepeatedGuradBusy = false;
    static void RepeatedGurad();

protected:
    ObjectPtr OnCreatePrefab() override;

private:
    BOOST_DESCRIBE_NESTED_ENUM(ButtonType, Non, Label_Positive_S, Label_Positive_M, Label_Normal_S,
                               Label_Normal_M, Label_Negative_S, Label_Negative_M, Icon_Direct, Icon_S,
                               Icon_M, Icon_L, Icon_Reversal_S, Icon_Reversal_M, SwitchLeft, SwitchCenter,
                               SwitchRight, SwitchLeft_Toggle, SwitchCenter_Toggle, SwitchRight_Toggle, Sort,
                               LoginComfirmGuest, LoginComfirmOther, Tutorial_M, ShopBuy, HomeIcon_L,
                               MemberChangeInformationButton)
    BOOST_DESCRIBE_CLASS(ButtonCaller, (SimpleCaller),
                         (Button, Interactable, ClickSound, SourceText, SourceTextID, SourceImage, OnClick,
                          IsOn, Group, OnValueChanged),
                         (), ())
};

}  // namespace game
