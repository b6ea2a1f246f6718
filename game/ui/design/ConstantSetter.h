#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "game/core/EnumNames.h"

namespace game {

// Applies standard dimensions and colours to the object with this component, so prefabs refer to these
// constants by name instead of repeating their values.
class ConstantSetter : public engine::Component {
public:
    enum class ConstantType {
        One = 0,
        ReferenceResolution_W = 1000,
        ReferenceResolution_H = 1001,
        Header_H = 1100,
        Footer_H = 1200,
        Button_Space_S = 2010,
        Button_Space_M = 2020,
        ListItem_Space_M = 2120,
        ListItem_H = 2150,
        ListItem_W = 2151,
        Switch_Space = 2210,
        Container_Padding_S = 3010,
        Dialog_TitleLabel_Top = 5010,
        Dialog_TitleLabel_Left = 5012,
        Dialog_TitleLabel_Right = 5013,
        Dialog_TitleLine_Top = 5020,
        Dialog_TitleLine_Left = 5022,
        Dialog_TitleLine_Right = 5023,
        Dialog_TitleArea_Height = 5031,
        Dialog_TextArea_Padding = 5100,
        MatchResult_List_Width = 6000,
        MatchResult_List_Height = 6001,
        Challenge_ListItem_Width = 6002,
        Challenge_ListItem_Height = 6003,
        SortingOrder_Under = 10000,
        SortingOrder_Middle = 10001,
        SortingOrder_Over = 10002,
        Color_ScreenMask = 20000,
        Color_Button_Base_Normal = 21110,
        Color_Button_Base_Highlighted = 21111,
        Color_Button_Base_Pressed = 21112,
        Color_Button_Base_Disabled = 21113,
        Color_Switch_Label_On = 22210,
    };
    enum class ParameterType {
        Non = 0,
        Rect_PosX = 1000,
        Rect_PosY = 1001,
        Rect_PosZ = 1002,
        Rect_Width = 1003,
        Rect_Height = 1004,
        Rect_Top = 1005,
        Rect_Bottom = 1006,
        Rect_Left = 1007,
        Rect_Right = 1008,
        LayoutGroup_Padding_Top = 2000,
        LayoutGroup_Padding_Bottom = 2001,
        LayoutGroup_Padding_Left = 2002,
        LayoutGroup_Padding_Right = 2003,
        LinearLayoutGroup_Spacing = 2100,
        LayoutElement_MinWidth = 2200,
        LayoutElement_MinHeight = 2201,
        LayoutElement_PreferredWidth = 2210,
        LayoutElement_PreferredHeight = 2211,
        Renderer_SortingOrder = 10000,
        Graphic_Color = 11000,
        Selectable_Colors_NormalColor = 12110,
        Selectable_Colors_HighlightedColor = 12111,
        Selectable_Colors_PressedColor = 12112,
        Selectable_Colors_DisabledColor = 12113,
        SelectableStateColorReflector_Colors_NormalColor = 20110,
        SelectableStateColorReflector_Colors_HighlightedColor = 20111,
        SelectableStateColorReflector_Colors_PressedColor = 20112,
        SelectableStateColorReflector_Colors_DisabledColor = 20113,
        SelectableStateColorReflector_ToggleIsOnColor = 20120,
    };
    struct SettingData {
        ParameterType Parameter = ParameterType::Non;
        ConstantType Constant = ConstantType::One;
        float Ratio = 1;

        BOOST_DESCRIBE_CLASS(SettingData, (), (Parameter, Constant, Ratio), (), ())
    };

    std::vector<SettingData> Settings;

    void Setup();

    // Returns the value of a constant: a dimension multiplied by `ratio`, a sorting order plus `ratio`, or
    // the ColorType of a colour as a number.
    static float GetValue(ConstantType constant, float ratio);
    // Sets a property of the object. Has no effect if the object lacks the corresponding component. To set
    // several properties of an object, initialize both flags to false and pass them to all calls. Otherwise,
    // setting the right margin would reset the left one, for example.
    static void SetValue(const engine::Ptr<engine::SceneObject>& object, ParameterType parameter, float value,
                         bool& isProcessedTopOrBottom, bool& isProcessedLeftOrRight);
    // Moves and resizes a rectangle along one axis. If `isProcessed` is false, first resets its position and
    // size along this axis, and then sets `isProcessed` to true.
    static void SetRectParameters(engine::Transform& target, bool& isProcessed, bool isHorizontal,
                                  float anchoredPositionValue, float sizeDeltaValue);

    void OnCreated() override {
        if (IsEnabled()) Setup();
    }

private:
    BOOST_DESCRIBE_NESTED_ENUM(ConstantType, One, ReferenceResolution_W, ReferenceResolution_H, Header_H,
                               Footer_H, Button_Space_S, Button_Space_M, ListItem_Space_M, ListItem_H,
                               ListItem_W, Switch_Space, Container_Padding_S, Dialog_TitleLabel_Top,
                               Dialog_TitleLabel_Left, Dialog_TitleLabel_Right, Dialog_TitleLine_Top,
                               Dialog_TitleLine_Left, Dialog_TitleLine_Right, Dialog_TitleArea_Height,
                               Dialog_TextArea_Padding, MatchResult_List_Width, MatchResult_List_Height,
                               Challenge_ListItem_Width, Challenge_ListItem_Height, SortingOrder_Under,
                               SortingOrder_Middle, SortingOrder_Over, Color_ScreenMask,
                               Color_Button_Base_Normal, Color_Button_Base_Highlighted,
                               Color_Button_Base_Pressed, Color_Button_Base_Disabled, Color_Switch_Label_On)
    BOOST_DESCRIBE_NESTED_ENUM(
        ParameterType, Non, Rect_PosX, Rect_PosY, Rect_PosZ, Rect_Width, Rect_Height, Rect_Top, Rect_Bottom,
        Rect_Left, Rect_Right, LayoutGroup_Padding_Top, LayoutGroup_Padding_Bottom, LayoutGroup_Padding_Left,
        LayoutGroup_Padding_Right, LinearLayoutGroup_Spacing, LayoutElement_MinWidth, LayoutElement_MinHeight,
        LayoutElement_PreferredWidth, LayoutElement_PreferredHeight, Renderer_SortingOrder, Graphic_Color,
        Selectable_Colors_NormalColor, Selectable_Colors_HighlightedColor, Selectable_Colors_PressedColor,
        Selectable_Colors_DisabledColor, SelectableStateColorReflector_Colors_NormalColor,
        SelectableStateColorReflector_Colors_HighlightedColor,
        SelectableStateColorReflector_Colors_PressedColor, SelectableStateColorReflector_Colors_DisabledColor,
        SelectableStateColorReflector_ToggleIsOnColor)
    BOOST_DESCRIBE_CLASS(ConstantSetter, (engine::Component), (Settings), (), ())
};

}  // namespace game
