/*
 * Checks which font, size and minimum size FontManager selects for a purpose and a font number.
 * The font number is read from the shared TextManager, so each case sets it before the queries,
 * and the test ends by setting it to 0 for the tests that follow.
 */
#include "game/core/FontManager.h"

#include <gtest/gtest.h>

#include "game/core/EnumNames.h"
#include "game/core/TextManager.h"

using namespace game;
using Font = FontManager::FontType;
using Purpose = FontManager::FontPurpose;

TEST(FontManager, SelectsFontsByPurposeAndLanguage) {
    // The reduction from 40 to 36 applies to titles in NotoSansCJK, not to general text in the
    // same font. Font number 5 gives the same title font as 0.
    struct {
        Purpose purpose;
        int fontNumber;
        Font font;
        int size, minSize;  // expected font size if 40 is requested, and expected minimum size
    } cases[] = {
        {Purpose::Title, 1, Font::OpenSansCondBold, 40, 18},
        {Purpose::Title, 0, Font::NotoSansCJK, 36, 14},
        {Purpose::General, 1, Font::NotoSansCJK, 40, 14},
        {Purpose::Numbers, 0, Font::OpenSansCondLight, 40, 18},
        {Purpose::Image, 0, Font::OpenSansCondBold, 40, 18},
        {Purpose::CARE_LOVE, 1, Font::NotoSansCJK, 40, 30},
        {Purpose::Title, 5, Font::NotoSansCJK, 36, 14},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(EnumName(c.purpose) + ", font number " + std::to_string(c.fontNumber));
        TextManager::Instance().FontNumber = c.fontNumber;
        EXPECT_EQ(FontManager::GetFontType(c.purpose), c.font);
        EXPECT_EQ(FontManager::GetFontSize(c.purpose, 40), c.size);
        EXPECT_EQ(FontManager::GetFontSizeMin(c.purpose), c.minSize);
    }
    TextManager::Instance().FontNumber = 0;
}
