/*
 * Applies a list of settings to one object, each of which assigns a named constant to one layout
 * or colour parameter. Setup walks through the list; GetValue turns the constant and its ratio
 * into a float, and SetValue sends this float to the code for the parameter. Colours travel the
 * same way, as the number of their ColorType, and become real colours only when they are assigned.
 * Two flags that live for one Setup call let opposite margins build on each other.
 */
#include "game/ui/design/ConstantSetter.h"

#include <cmath>

#include "engine/core/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/Selectable.h"
#include "game/ui/design/CanvasSetter.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/widgets/SelectableStateColorReflector.h"

namespace game {
namespace {

using Constant = ConstantSetter::ConstantType;
using Parameter = ConstantSetter::ParameterType;
using ObjectPtr = engine::Ptr<engine::SceneObject>;

struct Dimension {
    Constant constant;
    float value;
};
// GetValue searches this table before the colours and takes the first match, so a constant belongs
// in just one table and one row. One has the value 1, which makes the ratio itself the result.
constexpr Dimension dimensions[] = {
    {Constant::One, 1},
    {Constant::ReferenceResolution_W, CanvasSetter::ReferenceResolution.x},
    {Constant::ReferenceResolution_H, CanvasSetter::ReferenceResolution.y},
    {Constant::Header_H, CommonHeaderController::HeaderH},
    {Constant::Footer_H, CommonHeaderController::FooterH},
    {Constant::Button_Space_S, 10},
    {Constant::Button_Space_M, 20},
    {Constant::ListItem_Space_M, 12},
    {Constant::ListItem_H, 96},
    {Constant::ListItem_W, 1240},
    {Constant::Switch_Space, -12},
    {Constant::Container_Padding_S, 10},
    {Constant::Dialog_TitleLabel_Top, 0},
    {Constant::Dialog_TitleLabel_Left, 20},
    {Constant::Dialog_TitleLabel_Right, 20},
    {Constant::Dialog_TitleLine_Top, 55},
    {Constant::Dialog_TitleLine_Left, 12},
    {Constant::Dialog_TitleLine_Right, 12},
    {Constant::Dialog_TitleArea_Height, 59},
    {Constant::Dialog_TextArea_Padding, 20},
    {Constant::MatchResult_List_Width, 1200},
    {Constant::MatchResult_List_Height, 50},
    {Constant::Challenge_ListItem_Width, 700},
    {Constant::Challenge_ListItem_Height, 162},
};

struct NamedColor {
    Constant constant;
    ColorType color;
};
// Links constants to ColorType names, so the colour itself is changed in ColorType.cpp and not
// here.
constexpr NamedColor colors[] = {
    {Constant::Color_ScreenMask, ColorType::ScreenMask},
    {Constant::Color_Button_Base_Normal, ColorType::Button_Base_Normal},
    {Constant::Color_Button_Base_Highlighted, ColorType::Button_Base_Highlighted},
    {Constant::Color_Button_Base_Pressed, ColorType::Button_Base_Pressed},
    {Constant::Color_Button_Base_Disabled, ColorType::Button_Base_Disabled},
    {Constant::Color_Switch_Label_On, ColorType::Switch_Label_On},
};

// Returns the colour of a constant, whose value is a ColorType as a number (see ConstantSetter::GetValue).
engine::Color ColorOf(float value) {
    // A float holds these numbers exactly: ScreenMask goes in as 50000 and comes out as 50000.
    return ColorTypeExtensions::GetColor(static_cast<ColorType>(static_cast<int>(value)));
}

// A rectangle with two different anchors on an axis follows the size of its parent there; with
// equal anchors it has its own fixed size.
bool IsStretched(const engine::Transform& rect, int axis) {
    return rect.AnchorMin()[axis] != rect.AnchorMax()[axis];
}

// Sets the position or the size of a rectangle along one axis. Has no effect if the rectangle is stretched
// along this axis.
void SetPositionOrSize(engine::Transform& rect, Parameter parameter, float value) {
    const bool isHorizontal = parameter == Parameter::Rect_PosX || parameter == Parameter::Rect_Width;
    const int axis = isHorizontal ? 0 : 1;
    // On a stretched axis the size is relative to the span between the anchors, so a width of 700
    // would mean 700 more than that span.
    if (IsStretched(rect, axis)) return;

    const bool isPosition = parameter == Parameter::Rect_PosX || parameter == Parameter::Rect_PosY;
    if (isPosition) {
        // Reads both axes and writes both back, so that the other axis keeps its value.
        glm::vec2 position = rect.AnchoredPosition();
        position[axis] = value;
        rect.SetAnchoredPosition(position);
    } else {
        glm::vec2 size = rect.SizeDelta();
        size[axis] = value;
        rect.SetSizeDelta(size);
    }
}

// The sides of a rectangle, in the order in which LayoutGroup stores its padding.
enum class Side { Left, Top, Right, Bottom };

// Sets a margin of a stretched rectangle. This reduces the size by the margin, and moves the centre inwards
// by half of it.
void SetMargin(engine::Transform& rect, Side side, float value, bool& isProcessed) {
    const bool isHorizontal = side == Side::Left || side == Side::Right;
    if (!IsStretched(rect, isHorizontal ? 0 : 1)) return;
    const bool isInwardsPositive = side == Side::Left || side == Side::Bottom;
    // A left margin of 20 adds 10 to the position and -20 to the size. A right margin of 20 then
    // adds -10 and -20, which leaves position 0 and size -40: the rectangle is centred and 20
    // short on each side.
    ConstantSetter::SetRectParameters(rect, isProcessed, isHorizontal,
                                      isInwardsPositive ? value / 2 : -value / 2, -value);
}

void SetPadding(const ObjectPtr& object, Side side, float value) {
    auto group = object->Get<engine::LayoutGroup>();
    // Objects without the matching component are skipped without a message, here and for the other
    // component parameters below.
    if (!group) return;
    glm::vec4 padding = group->GetPadding();
    // Drops the fraction towards zero: 12.7 becomes 12 and -12.7 becomes -12.
    padding[static_cast<int>(side)] = std::trunc(value);
    group->SetPadding(padding);
}

void SetLayoutElement(const ObjectPtr& object, Parameter parameter, float value) {
    auto element = object->Get<engine::LayoutElement>();
    if (!element) return;
    // Only one of these four numbers changes; the others are written back as they were read.
    glm::vec2 min = element->GetMinSize(), preferred = element->GetPreferredSize();
    if (parameter == Parameter::LayoutElement_MinWidth) min.x = value;
    if (parameter == Parameter::LayoutElement_MinHeight) min.y = value;
    if (parameter == Parameter::LayoutElement_PreferredWidth) preferred.x = value;
    if (parameter == Parameter::LayoutElement_PreferredHeight) preferred.y = value;
    element->SetMinSize(min);
    element->SetPreferredSize(preferred);
}

// Returns the colour that a parameter of a control refers to.
engine::Color& StateColor(engine::StateColors& colors, Parameter parameter) {
    // The result is a reference into colors, so an assignment to it changes the control itself.
    switch (parameter) {
        case Parameter::Selectable_Colors_HighlightedColor:
        case Parameter::SelectableStateColorReflector_Colors_HighlightedColor:
            return colors.Highlighted;
        case Parameter::Selectable_Colors_PressedColor:
        case Parameter::SelectableStateColorReflector_Colors_PressedColor:
            return colors.Pressed;
        case Parameter::Selectable_Colors_DisabledColor:
        case Parameter::SelectableStateColorReflector_Colors_DisabledColor:
            return colors.Disabled;
        default:
            // Meant for the two NormalColor parameters. Any unrelated parameter would land here
            // too, so callers must pass state colours only.
            return colors.Normal;
    }
}

}  // namespace

// Looks the constant up in the dimensions, then in the colours, then among the sorting orders. The
// meaning of ratio depends on where it is found: ListItem_H with 0.5 gives 96 * 0.5 = 48, a colour
// ignores it, and a sorting order adds it as an offset.
float ConstantSetter::GetValue(ConstantType constant, float ratio) {
    using Order = CanvasSetter::OrderType;
    for (const Dimension& dimension : dimensions)
        if (dimension.constant == constant) return dimension.value * ratio;
    for (const NamedColor& color : colors)
        if (color.constant == constant) return static_cast<float>(color.color);

    // Truncated, so SortingOrder_Under with a ratio of 5.8 gives -1000 + 5 = -995.
    const int offset = static_cast<int>(ratio);
    if (constant == Constant::SortingOrder_Under) return CanvasSetter::CalcOrder(Order::Under, offset);
    if (constant == Constant::SortingOrder_Middle) return CanvasSetter::CalcOrder(Order::Middle, offset);
    if (constant == Constant::SortingOrder_Over) return CanvasSetter::CalcOrder(Order::Over, offset);
    // Unlisted constants become 0. Used as a colour, this is ColorType::Non, for which GetColor
    // logs an error.
    return 0;
}

// Adds one margin to the position and size along an axis. The caller owns isProcessed: it must be
// false before the first margin of an axis, with one flag per axis. A single margin leaves the
// opposite one at 0, and setting the same side twice gives the sum of both.
void ConstantSetter::SetRectParameters(engine::Transform& target, bool& isProcessed, bool isHorizontal,
                                       float anchoredPositionValue, float sizeDeltaValue) {
    const int axis = isHorizontal ? 0 : 1;
    glm::vec2 position = target.AnchoredPosition(), size = target.SizeDelta();

    // The left and right sides are set by separate calls, as are the top and bottom. Only the first of two
    // calls resets the previous position and size.
    if (!isProcessed) {
        position[axis] = 0;
        size[axis] = 0;
    }
    position[axis] += anchoredPositionValue;
    size[axis] += sizeDeltaValue;

    target.SetAnchoredPosition(position);
    target.SetSizeDelta(size);
    isProcessed = true;
}

void ConstantSetter::SetValue(const ObjectPtr& object, ParameterType parameter, float value,
                              bool& isProcessedTopOrBottom, bool& isProcessedLeftOrRight) {
    engine::Transform& rect = object->transform;
    switch (parameter) {
        case Parameter::Non:
            return;
        case Parameter::Rect_PosX:
        case Parameter::Rect_PosY:
        case Parameter::Rect_Width:
        case Parameter::Rect_Height:
            return SetPositionOrSize(rect, parameter, value);
        case Parameter::Rect_PosZ: {
            // Z is not part of the 2D anchored position, so it goes through the local position; x
            // and y are kept.
            glm::vec3 position = rect.LocalPosition();
            rect.SetLocalPosition({position.x, position.y, value});
            return;
        }
        case Parameter::Rect_Top:
            return SetMargin(rect, Side::Top, value, isProcessedTopOrBottom);
        case Parameter::Rect_Bottom:
            return SetMargin(rect, Side::Bottom, value, isProcessedTopOrBottom);
        case Parameter::Rect_Left:
            return SetMargin(rect, Side::Left, value, isProcessedLeftOrRight);
        case Parameter::Rect_Right:
            return SetMargin(rect, Side::Right, value, isProcessedLeftOrRight);
        case Parameter::LayoutGroup_Padding_Left:
            return SetPadding(object, Side::Left, value);
        case Parameter::LayoutGroup_Padding_Top:
            return SetPadding(object, Side::Top, value);
        case Parameter::LayoutGroup_Padding_Right:
            return SetPadding(object, Side::Right, value);
        case Parameter::LayoutGroup_Padding_Bottom:
            return SetPadding(object, Side::Bottom, value);
        case Parameter::LinearLayoutGroup_Spacing:
            if (auto line = object->Get<engine::LinearLayout>()) line->SetSpacing(value);
            return;
        case Parameter::LayoutElement_MinWidth:
        case Parameter::LayoutElement_MinHeight:
        case Parameter::LayoutElement_PreferredWidth:
        case Parameter::LayoutElement_PreferredHeight:
            return SetLayoutElement(object, parameter, value);
        case Parameter::Graphic_Color:
            if (auto graphic = object->Get<engine::Graphic>()) graphic->SetColor(ColorOf(value));
            return;
        case Parameter::Selectable_Colors_NormalColor:
        case Parameter::Selectable_Colors_HighlightedColor:
        case Parameter::Selectable_Colors_PressedColor:
        case Parameter::Selectable_Colors_DisabledColor:
            if (auto control = object->Get<engine::Selectable>()) {
                StateColor(control->Colors, parameter) = ColorOf(value);
                // Colors is written directly, so the control has to be told about the change.
                control->OnFieldsChanged();
            }
            return;
        case Parameter::SelectableStateColorReflector_Colors_NormalColor:
        case Parameter::SelectableStateColorReflector_Colors_HighlightedColor:
        case Parameter::SelectableStateColorReflector_Colors_PressedColor:
        case Parameter::SelectableStateColorReflector_Colors_DisabledColor:
            if (auto reflector = object->Get<SelectableStateColorReflector>())
                StateColor(reflector->Colors, parameter) = ColorOf(value);
            return;
        case Parameter::SelectableStateColorReflector_ToggleIsOnColor:
            if (auto reflector = object->Get<SelectableStateColorReflector>())
                reflector->ToggleIsOnColor = ColorOf(value);
            return;
        case Parameter::Renderer_SortingOrder:
            return;  // ignored, because meshes and particles have no sorting order
    }
}

void ConstantSetter::Setup() {
    // Start as false on each run, so a second Setup resets the margins instead of adding to them.
    bool isTopOrBottomProcessed = false, isLeftOrRightProcessed = false;
    // Settings apply in list order: of two that set the same width, the last one wins.
    for (const SettingData& setting : Settings)
        SetValue(Object(), setting.Parameter, GetValue(setting.Constant, setting.Ratio),
                 isTopOrBottomProcessed, isLeftOrRightProcessed);
}

REGISTER_COMPONENT(ConstantSetter)

}  // namespace game
