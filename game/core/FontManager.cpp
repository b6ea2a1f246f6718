/*
 * Picks the font, the size and the minimum size of a text from its purpose and the current script.
 * The lookups go through GetFontType, which finds the purpose in a constant table and then asks
 * TextManager for the font number again, so no choice is cached here. Only GetFont needs the
 * instance, because it reads Fonts.
 */
#include "game/core/FontManager.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

using Font = FontManager::FontType;
using Purpose = FontManager::FontPurpose;

struct PurposeFonts {
    Purpose purpose;
    Font western, nonWestern;
};

// A purpose without a row here makes GetFontType log an error and return OpenSansCondLight. Rows
// are searched by purpose, so their order doesn't matter.
constexpr PurposeFonts purposeFonts[] = {
    {Purpose::General, Font::NotoSansCJK, Font::NotoSansCJK},
    {Purpose::CARE_LOVE, Font::NotoSansCJK, Font::NotoSansCJK},
    {Purpose::Title, Font::OpenSansCondBold, Font::NotoSansCJK},
    {Purpose::Numbers, Font::OpenSansCondLight, Font::OpenSansCondLight},
    {Purpose::Image, Font::OpenSansCondBold, Font::OpenSansCondBold},
};

// Added to the size of titles that are displayed in Noto Sans instead of Open Sans.
constexpr int OpenSansToNotoSansSize = -4;
// Minimum sizes for text that shrinks to fit its box.
constexpr int OpenSansSizeMin = 18;
constexpr int NotoSansSizeMin = 14;
constexpr int CareSizeMin = 30;

}  // namespace

FontManager::LanguageType FontManager::GetLanguageType() {
    constexpr int cjkFontNumber = 0;
    constexpr int latinFontNumber = 1;
    const int number = TextManager::Instance().FontNumber;
    if (number == latinFontNumber) return LanguageType::Western;
    // An unknown number, such as 2, is logged and then treated like 0.
    if (number != cjkFontNumber) Debug::LogWarning("wrong font number=", number);
    return LanguageType::NonWestern;
}

FontManager::FontType FontManager::GetFontType(FontPurpose fontPurpose) {
    for (const PurposeFonts& fonts : purposeFonts) {
        if (fonts.purpose != fontPurpose) continue;
        const bool isWestern = GetLanguageType() == LanguageType::Western;
        return isWestern ? fonts.western : fonts.nonWestern;
    }
    Debug::LogError("GetFontType wrong fontPurpose=", static_cast<int>(fontPurpose));
    return FontType::OpenSansCondLight;
}

engine::FontRef FontManager::GetFont(FontPurpose fontPurpose) const {
    const FontType fontType = GetFontType(fontPurpose);
    // Titles are bold in all languages.
    if (fontPurpose == FontPurpose::Title && fontType == FontType::NotoSansCJK)
        return engine::Font::DefaultBold();
    const auto type = static_cast<std::size_t>(fontType);
    // If Fonts has only two entries, NotoSansCJK (index 2) gets the default font instead of a read
    // past the end.
    return type < Fonts.size() ? Fonts[type] : engine::Font::Default();
}

int FontManager::GetFontSize(FontPurpose fontPurpose, int fontSize) {
    const bool isTitleInNotoSans =
        fontPurpose == FontPurpose::Title && GetFontType(fontPurpose) == FontType::NotoSansCJK;
    // A title of size 40 becomes 36 in Noto Sans and stays 40 in Open Sans.
    return isTitleInNotoSans ? fontSize + OpenSansToNotoSansSize : fontSize;
}

int FontManager::GetFontSizeMin(FontPurpose fontPurpose) {
    // CARE_LOVE reaches its own minimum below only because both of its table fonts are
    // NotoSansCJK.
    if (GetFontType(fontPurpose) != FontType::NotoSansCJK) return OpenSansSizeMin;
    return fontPurpose == FontPurpose::CARE_LOVE ? CareSizeMin : NotoSansSizeMin;
}

REGISTER_COMPONENT(FontManager)

}  // namespace game
