#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "game/core/UISoundType.h"
#include "game/ui/widgets/SimpleCaller.h"

namespace game {

// Makes a standard button, tab or toggle by its kind, with its label, picture, sound and handlers. After any
// press of a standard button all of them rest for a moment, so that a second tap does nothing.
class ButtonCaller : public SimpleCaller {
public:
    enum class ButtonType {
        Non = -1,  // the prefab that the caller names itself, in the caller's size
        Label_Positive_S = 0,
        Label_Positive_M = 1,
        Label_Normal_S = 3,
        Label_Normal_M = 4,
        Label_Negative_S = 6,
        Label_Negative_M = 7,
        Icon_Direct = 10,  // nothing but its picture
        Icon_S = 12,
        Icon_M = 13,
        Icon_L = 14,
        Icon_Reversal_S = 15,  // turned around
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
    static const std::array<const char*, ButtonPrefabCount> ButtonPrefabPath;  // by type; null: none

    ButtonType Button = ButtonType::Label_Normal_M;
    bool Interactable = true;
    UISoundType ClickSound = UISoundType::Tap;
    std::string SourceText;    // the label itself, or
    std::string SourceTextID;  // its key
    engine::SpriteRef SourceImage;
    ClickEvent OnClick;
    bool IsOn = false;  // of toggles
    engine::Ptr<engine::ToggleGroup> Group;
    ToggleEvent OnValueChanged;

    // All of these count when the button is made.
    void SetButtonType(ButtonType type) { Button = type; }
    void SetInteractable(bool value) { Interactable = value; }
    void SetClickSound(UISoundType sound) { ClickSound = sound; }
    void SetSourceText(std::string text);
    void SetSourceTextID(std::string textID);

    // The steps of the making, also for widgets that make buttons themselves.
    static ObjectPtr DirectCreatePrefab(ButtonType buttonType);
    static void SetupCommon(const ObjectPtr& instance, ButtonType buttonType, bool interactable,
                            UISoundType clickSound, const std::string& sourceText,
                            const std::string& sourceTextID, const engine::SpriteRef& sourceImage);
    static void SetupButton(const ObjectPtr& instance, ButtonType buttonType, ClickEvent onClick);
    static void SetupToggle(const ObjectPtr& instance, ButtonType buttonType, bool isOn,
                            const engine::Ptr<engine::ToggleGroup>& group, ToggleEvent onValueChanged);

    // The rest after a press.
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
