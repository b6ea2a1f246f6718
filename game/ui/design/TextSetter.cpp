/*
 * Applies a set of named style choices to the text component on the same object. Setup is the
 * entry point: it writes the content, then the font and size, the colour and the layout flags, and
 * finally the shadow or outline. The fields act as stored settings, so running Setup again applies
 * them again and overwrites direct changes to the same properties of the text. Some settings have
 * a value that means "leave as is": an empty TextID, ColorType::Non and EffectType::Non.
 */
#include "game/ui/design/TextSetter.h"

#include "engine/core/Register.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "game/core/EnumAttribute.h"
#include "game/core/ObjectUtility.h"
#include "game/core/TextManager.h"

namespace game {

using Size = TextSetter::FontSizeType;
// Maps each standard size to a number, for example Dialog_Title to 40. Non has no entry, so
// SetupFont must check for it before looking up a size. A new enumerator of FontSizeType needs a
// row here as well as in the enum and its description.
static constexpr AttachedValues<Size> fontSizeValues[] = {
    {Size::Common_Text, IntValueAttribute(24)},
    {Size::Button_Label_S, IntValueAttribute(24)},
    {Size::Button_Label_M, IntValueAttribute(30)},
    {Size::ListItem_Title, IntValueAttribute(36)},
    {Size::ListItem_Description, IntValueAttribute(24)},
    {Size::ListItem_Count, IntValueAttribute(36)},
    {Size::ListItem_Date, IntValueAttribute(24)},
    {Size::ListItem_Expiration_Title, IntValueAttribute(24)},
    {Size::ListItem_Expiration_Date, IntValueAttribute(24)},
    {Size::ListItem_Expiration_Remaining, IntValueAttribute(20)},
    {Size::Swtich_Label, IntValueAttribute(30)},
    {Size::Dialog_Text, IntValueAttribute(24)},
    {Size::Dialog_Title, IntValueAttribute(40)},
    {Size::List_Total_Label, IntValueAttribute(30)},
    {Size::Pager_Page_Label, IntValueAttribute(30)},
    {Size::MatchResult_Small_Label, IntValueAttribute(23)},
    {Size::MatchResult_Large_Label, IntValueAttribute(32)},
    {Size::Challenge_Info_Text, IntValueAttribute(26)},
    {Size::Challenge_Small_Text, IntValueAttribute(28)},
    {Size::Challenge_Medium_Text, IntValueAttribute(42)},
    {Size::Challenge_Large_Text, IntValueAttribute(48)},
    {Size::Challenge_Dialog_Small_Text, IntValueAttribute(32)},
    {Size::Challenge_Dialog_Middle_Text, IntValueAttribute(38)},
    {Size::Challenge_Dialog_Large_Text, IntValueAttribute(56)},
    {Size::Challenge_Dialog_OVR, IntValueAttribute(60)},
    {Size::Footer_Text, IntValueAttribute(30)},
    {Size::Side_Menu_Text, IntValueAttribute(30)},
    {Size::Login_Select_Text, IntValueAttribute(30)},
};
// The value of the argument is ignored. Its type alone selects this table.
static constexpr std::span<const AttachedValues<Size>> GetAttachedValues(Size) { return fontSizeValues; }

void TextSetter::Setup() {
    engine::Ptr<engine::Text> text = Get<engine::Text>();
    // With an empty TextID, the text keeps its current content, such as a string assigned by other
    // code.
    if (!TextID.empty()) text->SetText(TextManager::Instance().GetString(TextID));
    SetupFont();
    if (FontColor != ColorType::Non) text->SetColor(ColorTypeExtensions::GetColor(FontColor));
    text->SetTruncates(true);
    text->SetLineSpacing(LineSpacing);
    text->SetTouchable(false);

    // Text entered by players has only one line and ignores markup.
    auto input = Object()->GetInParents<engine::TextInput>();
    // Inside an input field, only the component that holds the entered value counts as user input.
    // Another text below the same TextInput still wraps, unless IsName is set.
    const bool isUserInput = IsName || (input && input->ValueText == text);
    text->SetWraps(!isUserInput);
    // Rich text is only ever switched off here. Clearing IsName and running Setup again doesn't
    // switch it back on.
    if (isUserInput) text->SetRichText(false);

    SetupEffect();
}

// Non is stored in the setter too, but leaves the displayed colour alone, both here and in the
// next Setup.
void TextSetter::SetColor(const engine::Ptr<engine::Text>& text, ColorType color) {
    if (auto setter = text->Get<TextSetter>()) setter->FontColor = color;
    if (color != ColorType::Non) text->SetColor(ColorTypeExtensions::GetColor(color));
}

void TextSetter::SetupFont() {
    engine::Ptr<engine::Text> text = Get<engine::Text>();
    const bool hasStandardSize = FontSize != FontSizeType::Non;
    // A standard size discards the custom one. With Button_Label_M, size is 30 and FontSizeValue
    // becomes 0, so code that later switches FontSize to Non must also assign FontSizeValue again.
    if (hasStandardSize) FontSizeValue = 0;
    const int size = hasStandardSize ? GetIntValue(FontSize) : FontSizeValue;
    text->SetFont(FontManager::Instance()->GetFont(FontPurpose));
    text->SetSize(static_cast<float>(FontManager::GetFontSize(FontPurpose, size)));

    // Long text is displayed in a smaller font. Allow an even smaller font for names, because the server
    // determines their maximum length.
    constexpr int minNameFontSize = 10;
    // The limit for names is used as it stands, whereas the other limit depends on the font
    // purpose.
    const int minSize = IsName ? minNameFontSize : FontManager::GetFontSizeMin(FontPurpose);
    text->SetBestFit(FontPurpose != FontManager::FontPurpose::CARE_LOVE, static_cast<float>(minSize));
}

// Sets up the shadow or outline. Outline is derived from Shadow, so Get<Shadow> may return an outline.
// Therefore, an existing outline is destroyed first.
void TextSetter::SetupEffect() {
    using engine::Outline, engine::Shadow;
    // Non keeps the effects already on the object. Normal, in contrast, passes this line and
    // returns only after they have been removed or disabled.
    if (FontEffect == EffectType::Non) return;
    if (auto outline = Get<Shadow>().As<Outline>()) engine::DestroyNow(outline);
    for (const auto& effect : Object()->GetAll<Shadow>()) effect->SetEnabled(false);

    engine::Ptr<Shadow> effect;
    switch (FontEffect) {
        case EffectType::Normal:
            return;
        case EffectType::Shadow_Standard:
            effect = Utility::GetSetComponent<Shadow>(Object());
            break;
        case EffectType::Outline_Standard:
            effect = Utility::GetSetComponent<Outline>(Object());
            break;
        default:
            // By now the old effects are already gone or disabled, so an unknown value leaves the
            // text without one.
            Debug::LogError("wrong font effect=", EnumName(FontEffect), "(", static_cast<int>(FontEffect),
                            ")");
            return;
    }
    // The loop above disabled the effects on the object, so one that is used again has to be
    // enabled here.
    effect->SetEnabled(true);
    effect->SetColor(ColorTypeExtensions::GetColor(ColorType::FontShadow));
    effect->SetDistance(DistanceFontShadow);
    effect->SetUsesGraphicAlpha(true);
}

REGISTER_COMPONENT(TextSetter)

}  // namespace game
