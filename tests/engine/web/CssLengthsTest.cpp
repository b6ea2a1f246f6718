/*
 * Tests the conversion of lengths in style text: one px becomes 1.5pt, and vw becomes a share of
 * the page width in px, while everything else must come out unchanged.
 */
#include "engine/web/CssLengths.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(CssLengthsTest, AreConvertedToReferencePixels) {
    struct Case {
        const char *style, *converted;
    };
    // Numbers may be negative, lack a leading digit or have an exponent, and units may be in
    // capitals. An unclosed string extends to the end of the text.
    const Case cases[] = {
        {"width:10px", "width:15.000000pt"},
        {"margin: -2PX .5px", "margin: -3.000000pt 0.750000pt"},
        {"width: 1e2px", "width: 150.000000pt"},
        {"width: 10vw", "width: 40.000000px"},  // 10% of the page width

        // Other units, strings, addresses and names stay the same.
        {"font: 1.5em/120% Arial", "font: 1.5em/120% Arial"},
        {"content: \"5px\"; width: 2px", "content: \"5px\"; width: 3.000000pt"},
        {"background: url(320px-Photo.jpg) 2px", "background: url(320px-Photo.jpg) 3.000000pt"},
        {"--w10px: #10cm; width: var(--w10px)", "--w10px: #10cm; width: var(--w10px)"},
        {"content: \"open", "content: \"open"},
    };
    constexpr int pageWidth = 400;
    for (const Case& c : cases) EXPECT_EQ(ConvertCssLengths(c.style, pageWidth), c.converted);
}

}  // namespace
