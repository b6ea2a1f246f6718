/*
 * Gives the game's colours names and offers two ways to use them: as an engine colour, or as tags
 * around a text. The numbers of the enum are keys, not colours; ColorType.cpp maps them to ARGB
 * values. ConstantSetter carries some of these keys as floats, which hold whole numbers exactly up
 * to 16777216, far above the largest key here.
 */
#pragma once
#include <string>

#include "engine/core/Color.h"
#include "game/core/EnumNames.h"

namespace game {

// The colours of the game by what they are for. Screens name them and never hold numbers.
enum class ColorType {
    // Has no colour in the table, so GetColor logs an error for it and returns its fallback.
    Non = 0,
    Common_Text = 1000,
    Common_Title = 1010,
    Common_Modest = 1020,
    // Shares 2142 with ListItem_Expiration_Expired: the two are one value, so they cannot have
    // different colours or separate cases in a switch.
    Common_Error = 2142,
    Button_Label_Positive = 2000,
    Button_Label_Normal = 2010,
    Button_Label_Negative = 2020,
    ListItem_Title = 2100,
    ListItem_Description = 2110,
    ListItem_Count = 2120,
    ListItem_Date = 2130,
    ListItem_Expiration_Normal = 2140,
    ListItem_Expiration_Soon = 2141,
    ListItem_Expiration_Expired = 2142,
    ListItem_Expiration_Received = 2143,
    Switch_Label = 2200,
    Switch_Label_On = 2210,
    Dialog_Text = 3000,
    Dialog_Title = 3010,
    Add_Color = 3020,
    Use_Color = 3030,
    Is_None_Stock = 3040,
    List_Total_Label = 3100,
    Pager_Page_Label = 4000,
    Header_SceneName = 10000,
    Footer_Text = 10100,
    Parameter_Value = 20000,
    Parameter_Label_Other = 20010,
    Parameter_Label_Attack = 20020,
    Parameter_Label_Defense = 20040,
    Parameter_Label_GK = 20050,
    Parameter_Label_Multi = 20060,
    Position_FW = 20100,
    Position_MF = 20110,
    Position_DF = 20120,
    Position_GK = 20130,
    Match_Win = 20200,
    Match_Lose = 20201,
    Match_Draw = 20202,
    Match_RedCard = 20210,
    Match_YellowCard = 20211,
    // Black at 128 / 255, about half opaque; ScreenMask below is almost the same at 127 / 255, and
    // FontShadow is black at 51 / 255 = 0.2.
    Grid_Position_Detail = 30000,
    ScreenMask = 50000,
    FontShadow = 51000,
    // Normal and Highlighted are both white, and Pressed and Disabled are the same grey, so these
    // four names yield two colours.
    Button_Base_Normal = 52110,
    Button_Base_Highlighted = 52111,
    Button_Base_Pressed = 52112,
    Button_Base_Disabled = 52113,
    Header_Challenge_Normal = 60000,
    Header_Challenge_Hard = 60001,
    Challgenge_VS = 60002,
    Header_Challenge_Special = 60003,
    Up_Team_Total_Power = 70000,
    Down_Team_Total_Power = 70001,
    Championship_Standings_Upper = 80000,
    Championship_Standings_Middle = 80001,
    Championship_Standings_Lower = 80002,
    // The three line colours have the same alpha, 178 / 255, about 0.7, so what lies behind them
    // shows through.
    Championship_TournamentLine_Normal = 81000,
    Championship_TournamentLine_Win = 81001,
    Championship_TournamentLine_Champion = 81002,
    Championship_State_End = 82000,
    Championship_State_Now = 82001,
    Championship_State_Yet = 82002,
    Mission_GrayOut = 90001,
    // Slightly translucent at 240 / 255, unlike the other three combinations, which are opaque.
    Squad_Combination_1 = 100000,
    Squad_Combination_2 = 100001,
    Squad_Combination_3 = 100002,
    Squad_Combination_4 = 100003,
    Sub_Tutorial_Text = 110001,
    Ap_Possible_Text = 120001,
    Ap_Impossible_Text = 120002,
    Profile_CS_History_Now = 130001,
    Profile_CS_History_league_1st = 130002,
    Webview_BackGround_Top = 140001,
    Webview_BackGround_Bottom = 140002,
};
// Lists the names for reflection, split over two groups. A new enumerator needs a place in one of
// them as well as a row in colorTypeValues.
DESCRIBE_LONG_ENUM(ColorType,
                   (Non, Common_Text, Common_Title, Common_Modest, Common_Error, Button_Label_Positive, Button_Label_Normal, Button_Label_Negative, ListItem_Title, ListItem_Description, ListItem_Count, ListItem_Date, ListItem_Expiration_Normal, ListItem_Expiration_Soon, ListItem_Expiration_Expired, ListItem_Expiration_Received, Switch_Label, Switch_Label_On, Dialog_Text, Dialog_Title, Add_Color, Use_Color, Is_None_Stock, List_Total_Label, Pager_Page_Label, Header_SceneName, Footer_Text, Parameter_Value, Parameter_Label_Other, Parameter_Label_Attack, Parameter_Label_Defense, Parameter_Label_GK, Parameter_Label_Multi, Position_FW, Position_MF, Position_DF, Position_GK, Match_Win),
                   (Match_Lose, Match_Draw, Match_RedCard, Match_YellowCard, Grid_Position_Detail, ScreenMask, FontShadow, Button_Base_Normal, Button_Base_Highlighted, Button_Base_Pressed, Button_Base_Disabled, Header_Challenge_Normal, Header_Challenge_Hard, Challgenge_VS, Header_Challenge_Special, Up_Team_Total_Power, Down_Team_Total_Power, Championship_Standings_Upper, Championship_Standings_Middle, Championship_Standings_Lower, Championship_TournamentLine_Normal, Championship_TournamentLine_Win, Championship_TournamentLine_Champion, Championship_State_End, Championship_State_Now, Championship_State_Yet, Mission_GrayOut, Squad_Combination_1, Squad_Combination_2, Squad_Combination_3, Squad_Combination_4, Sub_Tutorial_Text, Ap_Possible_Text, Ap_Impossible_Text, Profile_CS_History_Now, Profile_CS_History_league_1st, Webview_BackGround_Top, Webview_BackGround_Bottom))

namespace ColorTypeExtensions {

engine::Color GetColor(ColorType colorType);  // opaque black, with a line in the log, where there is none
// The text in that colour, as texts on the screen read it.
std::string GetColorTag(const std::string& str, ColorType colorType);

}  // namespace ColorTypeExtensions
}  // namespace game
