/*
 * Checks how texts are parsed from comma-separated lines, looked up by key and filled with
 * arguments.
 */
#include "game/core/TextManager.h"

#include <gtest/gtest.h>

#include "game/core/Debug.h"

namespace {

TEST(TextManager, ReturnsTextsByKey) {
    game::TextManager texts;
    EXPECT_EQ(texts.GetString("OK"), "NONE INIT");

    // The first OK wins over the later one, a third column is dropped, and lines without a comma
    // are skipped. A backslash followed by n becomes a line break.
    texts.AddLocalTexts(
        "OK,Fine\n"
        "RETRY,Try\\nagain {0},more\n"
        "OK,Other\n"
        "no comma\n"
        "\n"
        "LAST,{0}:{1}");
    EXPECT_EQ(texts.GetString("OK"), "Fine");
    EXPECT_EQ(texts.GetString("RETRY"), "Try\nagain {0}");
    EXPECT_EQ(texts.GetString("LAST", "x", 3), "x:3");

    game::DebugLogCapture log;
    // An unknown key is returned as its own text.
    EXPECT_EQ(texts.GetString("NONE"), "NONE");
    EXPECT_EQ(log.Text(), " Key None =  NONE\n");
}

TEST(TextManager, ReturnsTheFolderNameOfTheLanguage) {
    game::TextManager texts;
    EXPECT_EQ(texts.Getlanguage(), "jpn");

    texts.LangauageKey = "text_eng";
    EXPECT_EQ(texts.Getlanguage(), "eng");
}

}  // namespace
