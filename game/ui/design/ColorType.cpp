/*
 * Turns a named colour into an engine colour or into a tag around a text. GetColor finds the
 * packed number of the ColorType in the table, splits it into four bytes and scales each to the
 * range 0 to 1. GetColorTag builds on it and converts the components back to bytes, so an unknown
 * colour gives black text there too. The byte order changes on the way, from alpha first in the
 * table to alpha last in the tag.
 */
#include "game/ui/design/ColorType.h"

#include <cmath>
#include <cstdio>

#include "game/core/Debug.h"
#include "game/core/EnumAttribute.h"

namespace game {

// Holds a row for each ColorType value except Non. Two names with the same number share one row,
// which is why ListItem_Expiration_Expired has none of its own. The first two digits are the
// opacity: 0x7F in ScreenMask is 127 / 255, about 0.5, and 0xFF is opaque.
static constexpr AttachedValues<ColorType> colorTypeValues[] = {
    // Colours in the format 0xAARRGGBB.
    {ColorType::Common_Text, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Common_Title, IntValueAttribute(0xFFF9BC30)},
    {ColorType::Common_Modest, IntValueAttribute(0xFFCECAD8)},
    {ColorType::Common_Error, IntValueAttribute(0xFFD9393D)},  // also ListItem_Expiration_Expired
    {ColorType::Button_Label_Positive, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Button_Label_Normal, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Button_Label_Negative, IntValueAttribute(0xFFEF4347)},
    {ColorType::ListItem_Title, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::ListItem_Description, IntValueAttribute(0xFFCECAD8)},
    {ColorType::ListItem_Count, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::ListItem_Date, IntValueAttribute(0xFFCECAD8)},
    {ColorType::ListItem_Expiration_Normal, IntValueAttribute(0xFF00D8FF)},
    {ColorType::ListItem_Expiration_Soon, IntValueAttribute(0xFFF9BC30)},
    {ColorType::ListItem_Expiration_Received, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Switch_Label, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Switch_Label_On, IntValueAttribute(0xFFF9BC30)},
    {ColorType::Dialog_Text, IntValueAttribute(0xFFCECAD8)},
    {ColorType::Dialog_Title, IntValueAttribute(0xFFEA006E)},
    {ColorType::Add_Color, IntValueAttribute(0xFFF9BC30)},
    {ColorType::Use_Color, IntValueAttribute(0xFFFE316B)},
    {ColorType::Is_None_Stock, IntValueAttribute(0xFFD0373B)},
    {ColorType::List_Total_Label, IntValueAttribute(0xFFCECAD8)},
    {ColorType::Pager_Page_Label, IntValueAttribute(0xFFCECAD8)},
    {ColorType::Header_SceneName, IntValueAttribute(0xFFF9BC30)},
    {ColorType::Footer_Text, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Parameter_Value, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Parameter_Label_Other, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Parameter_Label_Attack, IntValueAttribute(0xFFEC1051)},
    {ColorType::Parameter_Label_Defense, IntValueAttribute(0xFF1BC0F0)},
    {ColorType::Parameter_Label_GK, IntValueAttribute(0xFF59D64C)},
    {ColorType::Parameter_Label_Multi, IntValueAttribute(0xFFF7DA4E)},
    {ColorType::Position_FW, IntValueAttribute(0xFFEC1051)},
    {ColorType::Position_MF, IntValueAttribute(0xFFF7DA4E)},
    {ColorType::Position_DF, IntValueAttribute(0xFF1BC0F0)},
    {ColorType::Position_GK, IntValueAttribute(0xFF59D64C)},
    {ColorType::Match_Win, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Match_Lose, IntValueAttribute(0xFF9C425B)},
    {ColorType::Match_Draw, IntValueAttribute(0xFFC08ADC)},
    {ColorType::Match_RedCard, IntValueAttribute(0xFFB71C1C)},
    {ColorType::Match_YellowCard, IntValueAttribute(0xFFFFD740)},
    {ColorType::Grid_Position_Detail, IntValueAttribute(0x80000000)},
    {ColorType::ScreenMask, IntValueAttribute(0x7F000000)},
    {ColorType::FontShadow, IntValueAttribute(0x33000000)},
    {ColorType::Button_Base_Normal, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Button_Base_Highlighted, IntValueAttribute(0xFFFFFFFF)},
    {ColorType::Button_Base_Pressed, IntValueAttribute(0xFF969696)},
    {ColorType::Button_Base_Disabled, IntValueAttribute(0xFF969696)},
    {ColorType::Header_Challenge_Normal, IntValueAttribute(0xFF1048B0)},
    {ColorType::Header_Challenge_Hard, IntValueAttribute(0xFF9F1111)},
    {ColorType::Challgenge_VS, IntValueAttribute(0xFF0C050D)},
    {ColorType::Header_Challenge_Special, IntValueAttribute(0xFFEAAD0C)},
    {ColorType::Up_Team_Total_Power, IntValueAttribute(0xFF1BC0F0)},
    {ColorType::Down_Team_Total_Power, IntValueAttribute(0xFFEC1051)},
    {ColorType::Championship_Standings_Upper, IntValueAttribute(0xFF1BC0F0)},
    {ColorType::Championship_Standings_Middle, IntValueAttribute(0xFFEC1051)},
    {ColorType::Championship_Standings_Lower, IntValueAttribute(0xFFEC1051)},
    {ColorType::Championship_TournamentLine_Normal, IntValueAttribute(0xB25F5D65)},
    {ColorType::Championship_TournamentLine_Win, IntValueAttribute(0xB2CECAD8)},
    {ColorType::Championship_TournamentLine_Champion, IntValueAttribute(0xB2F9BC30)},
    {ColorType::Championship_State_End, IntValueAttribute(0xFFCECAD8)},
    {ColorType::Championship_State_Now, IntValueAttribute(0xFFF9BC30)},
    {ColorType::Championship_State_Yet, IntValueAttribute(0xFFEC1051)},
    {ColorType::Mission_GrayOut, IntValueAttribute(0xFF808080)},
    {ColorType::Squad_Combination_1, IntValueAttribute(0xF0084FFF)},
    {ColorType::Squad_Combination_2, IntValueAttribute(0xFF4F2BCB)},
    {ColorType::Squad_Combination_3, IntValueAttribute(0xFFFF541A)},
    {ColorType::Squad_Combination_4, IntValueAttribute(0xFF164412)},
    {ColorType::Sub_Tutorial_Text, IntValueAttribute(0xFF000000)},
    {ColorType::Ap_Possible_Text, IntValueAttribute(0xFF000000)},
    {ColorType::Ap_Impossible_Text, IntValueAttribute(0xFFFE316B)},
    {ColorType::Profile_CS_History_Now, IntValueAttribute(0xFF4CCA00)},
    {ColorType::Profile_CS_History_league_1st, IntValueAttribute(0xFFF2B730)},
    {ColorType::Webview_BackGround_Top, IntValueAttribute(0xFF250F32)},
    {ColorType::Webview_BackGround_Bottom, IntValueAttribute(0xFF12041A)},
};
// Selects this table by the argument's type and ignores its value. Being static, it is visible in
// this file only, so other files get their colours through ColorTypeExtensions.
static constexpr std::span<const AttachedValues<ColorType>> GetAttachedValues(ColorType) {
    return colorTypeValues;
}

static unsigned ToByte(float component) { return static_cast<unsigned>(std::lround(component * 255)); }

engine::Color ColorTypeExtensions::GetColor(ColorType colorType) {
    try {
        // The unsigned type keeps the shifts free of sign bits, since a number such as 0xFFF9BC30
        // is beyond the range of a signed 32-bit integer.
        auto argb = static_cast<std::uint32_t>(GetIntValue(colorType));
        // Shifts come before & in C++, so this moves the wanted byte to the bottom and then masks
        // it. For Common_Title, 0xFFF9BC30, component(16) is 0xF9 = 249, or about 0.976, and
        // component(24) is 0xFF, or 1.
        auto component = [argb](int shift) { return static_cast<float>(argb >> shift & 0xFF) / 255; };
        return {component(16), component(8), component(0), component(24)};
    } catch (const std::exception& e) {
        Debug::LogError("GetColor fail colorType=", EnumName(colorType), "(", static_cast<int>(colorType),
                        ") e=", e.what());
        return {0, 0, 0, 1};
    }
}

std::string ColorTypeExtensions::GetColorTag(const std::string& str, ColorType colorType) {
    engine::Color color = GetColor(colorType);
    // Eight hex digits and the terminating zero.
    char digits[9];
    std::snprintf(digits, sizeof digits, "%02X%02X%02X%02X", ToByte(color.r), ToByte(color.g),
                  ToByte(color.b), ToByte(color.a));
    // For Common_Title the digits are F9BC30FF, the table's 0xFFF9BC30 with the alpha moved to the
    // end. An empty text still gets both tags.
    return Join("<color=#", digits, ">", str, "</color>");
}

}  // namespace game
