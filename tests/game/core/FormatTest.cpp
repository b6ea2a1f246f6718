/*
 * Checks the text that Format builds from numbers, strings and booleans, with the separators of
 * the device and with placeholders it can't use. The separators are shared global state, so the
 * fixture resets them before each test and restores them afterwards.
 */
#include "game/core/Format.h"

#include <gtest/gtest.h>

using game::Format;

namespace {

class FormatTest : public testing::Test {
protected:
    // The member before is initialized ahead of this body, so it still captures the values that
    // are reset here.
    FormatTest() { game::NumberSeparators::OfDevice() = {}; }
    ~FormatTest() { game::NumberSeparators::OfDevice() = before; }
    game::NumberSeparators before = game::NumberSeparators::OfDevice();
};

TEST_F(FormatTest, FormatsNumbersWithFormatsAndPatterns) {
    EXPECT_EQ(Format("{0:#,0} {1:#,0} {2:#,0} {3:#,0}", 1234567, -1234, 0, 999), "1,234,567 -1,234 0 999");
    EXPECT_EQ(Format("{0:D4}_{1:D7}_{2:D4}", 7, 12345, -7), "0007_0012345_-0007");
    EXPECT_EQ(Format("{0:00}:{1:00}:{2:00}", 9, 123, 0), "09:123:00");
    // Halves round away from zero: 0.25 gives 0.3, 1.5 gives 2 and 9999.5 gives 10,000.
    EXPECT_EQ(Format("{0:f1} {1:F2} {2:0} {3:0.#} {4:N0}", 0.25, 2.0f, 1.5, 3.04, 9999.5),
              "0.3 2.00 2 3 10,000");
    EXPECT_EQ(Format("{0} {1} {2} {3}", 0.1f, 1.0, 1e20, true), "0.1 1 1E+20 True");
    // Width counts characters, not bytes: é takes two bytes in UTF-8 but still gets four spaces.
    EXPECT_EQ(Format("[{0,5}|{1,-5}|{2,3:00}]", 42, "é", 7), "[   42|é    | 07]");
}

TEST_F(FormatTest, UsesTheSeparatorsOfTheDevice) {
    game::NumberSeparators::OfDevice() = {".", ","};
    EXPECT_EQ(Format("{0:#,0} {1:F1} {2}", 1234, 0.5, 2.5), "1.234 0,5 2,5");
    // Join ignores the separators of the device.
    EXPECT_EQ(game::Join(2.5), "2.5");
}

TEST_F(FormatTest, KeepsInvalidPlaceholders) {
    for (const char* text : {"{1}", "{", "}", "{}", "{0", "{x}", "{-1}", "{0:Q9}", "{0:D4",
                             "{99999999999999999999}", "{0:\"}", "{0,}", "{0;}", "a}b{"})
        EXPECT_EQ(Format(text, 5), text);
    // Inserted arguments aren't scanned again, so the {1} that comes from the first argument stays
    // as it is.
    EXPECT_EQ(Format("{{0}} {0}", "{1}", "x"), "{0} {1}");
}

}  // namespace
