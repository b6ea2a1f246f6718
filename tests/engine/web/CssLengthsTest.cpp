#include "engine/web/CssLengths.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(CssLengthsTest, AreConvertedToReferencePixels) {
    const std::pair<const char*, const char*> styles[] = {
        {"width:10px", "width:15.000000pt"},
        {"margin: -2PX .5px", "margin: -3.000000pt 0.750000pt"},
        {"width: 1e2px", "width: 150.000000pt"},
        {"width: 10vw", "width: 40.000000px"},
        {"font: 1.5em/120% Arial", "font: 1.5em/120% Arial"},
        {"content: \"5px\"; width: 2px", "content: \"5px\"; width: 3.000000pt"},
        {"background: url(320px-Photo.jpg) 2px", "background: url(320px-Photo.jpg) 3.000000pt"},
        {"--w10px: #10cm; width: var(--w10px)", "--w10px: #10cm; width: var(--w10px)"},
        {"content: \"open", "content: \"open"},
    };
    for (const auto& [style, converted] : styles) EXPECT_EQ(ConvertCssLengths(style, 400), converted);
}

}  // namespace
