#pragma once
#include <string>

#include "engine/ui/Text.h"
#include "game/core/EnumNames.h"
#include "game/core/FontManager.h"
#include "game/ui/design/ColorType.h"

namespace game {

// Configures the text component on the same object: its content (by text key), font (by purpose), size,
// colour (by name), and shadow or outline.
class TextSetter : public engine::Component {
public:
    enum class EffectType { Non = 0, Normal = 1000, Shadow_Standard = 2000, Outline_Standard = 3000 };
    enum class FontSizeType {
        Non = 0,
        Common_Text = 1000,
        Button_Label_S = 2000,
        Button_Label_M = 2001,
        ListItem_Title = 2100,
        ListItem_Description = 2110,
        ListItem_Count = 2120,
        ListItem_Date = 2130,
        ListItem_Expiration_Title = 2140,
        ListItem_Expiration_Date = 2141,
        ListItem_Expiration_Remaining = 2142,
        Swtich_Label = 2200,
        Dialog_Text = 3000,
        Dialog_Title = 3010,
        List_Total_Label = 3100,
        Pager_Page_Label = 4000,
        MatchResult_Small_Label = 5000,
        MatchResult_Large_Label = 5001,
        Challenge_Info_Text = 6000,
        Challenge_Small_Text = 6001,
        Challenge_Medium_Text = 6002,
        Challenge_Large_Text = 6003,
        Challenge_Dialog_Small_Text = 6004,
        Challenge_Dialog_Middle_Text = 6005,
        Challenge_Dialog_Large_Text = 6006,
        Challenge_Dialog_OVR = 6007,
        Footer_Text = 10100,
        Side_Menu_Text = 10200,
        Login_Select_Text = 10300,
    };

    static constexpr glm::vec2 DistanceFontShadow{2, -2};

    std::string TextID;
    FontManager::FontPurpose FontPurpose = FontManager::FontPurpose::General;
    FontSizeType FontSize = FontSizeType::Common_Text;
    int FontSizeValue = 0;  // font size in units of the canvas; used if FontSize is Non
    ColorType FontColor = ColorType::Common_Text;
    EffectType FontEffect = EffectType::Normal;
    float LineSpacing = 0.83f;
    bool IsName = false;  // true for names and codes: displayed in a single line, ignoring markup

    void Setup();
    // Changes made with the following functions take effect at the next Setup.
    void SetTextID(std::string textID) { TextID = std::move(textID); }
    const std::string& GetTextID() const { return TextID; }
    void SetFontColor(ColorType fontColor) { FontColor = fontColor; }

    // Sets the colour of a text component. If its object has a TextSetter, also changes FontColor to keep
    // Setup from restoring the previous colour.
    static void SetColor(const engine::Ptr<engine::Text>& text, ColorType color);

    void OnFirstFrame() override { Setup(); }

private:
    void SetupFont();
    void SetupEffect();

    BOOST_DESCRIBE_NESTED_ENUM(EffectType, Non, Normal, Shadow_Standard, Outline_Standard)
    BOOST_DESCRIBE_NESTED_ENUM(FontSizeType, Non, Common_Text, Button_Label_S, Button_Label_M, ListItem_Title,
                               ListItem_Description, ListItem_Count, ListItem_Date, ListItem_Expiration_Title,
                               ListItem_Expiration_Date, ListItem_Expiration_Remaining, Swtich_Label,
                               Dialog_Text, Dialog_Title, List_Total_Label, Pager_Page_Label,
                               MatchResult_Small_Label, MatchResult_Large_Label, Challenge_Info_Text,
                               Challenge_Small_Text, Challenge_Medium_Text, Challenge_Large_Text,
                               Challenge_Dialog_Small_Text, Challenge_Dialog_Middle_Text,
                               Challenge_Dialog_Large_Text, Challenge_Dialog_OVR, Footer_Text, Side_Menu_Text,
                               Login_Select_Text)
    BOOST_DESCRIBE_CLASS(TextSetter, (engine::Component),
                         (TextID, FontPurpose, FontSize, FontSizeValue, FontColor, FontEffect, LineSpacing,
                          IsName),
                         (), ())
};

}  // namespace game
