#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "engine/device/FakeDevice.h"
#include "engine/text/Font.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

TEST(MasterText, ReplacesBuiltInTextsInTheChosenLanguage) {
    SetTable("m_language", R"([
        {Id: 2, LanguageName: "日本語", LanguageKey: "text_jpn"},
        {Id: 3, LanguageName: "English", LanguageKey: "textEng", FontType: 1},
        {Id: 4, LanguageKey: "text_JPN"},
        {Id: 5, LanguageKey: "text_sch"}])");
    SetTable("m_text", R"([
        {Id: 1, TextKey: "BALL", TextJpn: "ボール", TextEng: "Ball"},
        {Id: 2, TextKey: "GOAL", TextJpn: "ゴール"}])");
    TextManager& texts = TextManager::Instance();
    texts.DicTexts = {{"BALL", "built in"}, {"BOOT", "built in"}};

    texts.NowLangauage = 3;
    texts.LoadMasterText();
    EXPECT_EQ(texts.GetString("BALL"), "Ball");
    EXPECT_EQ(texts.GetString("GOAL"), "") << "the table has no English text for this key";
    EXPECT_EQ(texts.GetString("BOOT"), "built in");
    EXPECT_EQ(texts.FontNumber, 1);
    EXPECT_EQ(texts.Getlanguage(), "eng");

    EXPECT_EQ(LanguageDatabase::FindAvailable(2), 2);
    texts.NowLangauage = 7;  // French, which this server doesn't support
    texts.LoadMasterText();
    EXPECT_EQ(texts.NowLangauage, 3);

    // If the text table has no column for the language, all strings remain unchanged. Here, the case of the
    // column name doesn't match: TextJPN instead of TextJpn.
    DebugLogCapture log;
    texts.NowLangauage = 4;
    texts.LoadMasterText();
    EXPECT_EQ(log.Text(), "Text Get 失敗 : TextJPN\nText Get 失敗 : TextJPN\n");
    EXPECT_EQ(texts.GetString("BALL"), "Ball");

    // Some characters have different glyphs in Chinese and Japanese. Switching between these languages
    // therefore redraws all labels, even those whose text stays the same.
    auto name = engine::SceneObject::NewRect("name", nullptr)->AddComponent<engine::Text>();
    const unsigned drawn = name->Version();
    texts.NowLangauage = 5;
    texts.LoadMasterText();
    EXPECT_EQ(engine::Font::CurrentCjkRegion(), engine::Font::CjkRegion::China);
    EXPECT_NE(name->Version(), drawn);

    texts.NowLangauage = 2;
    texts.LoadMasterText();
    EXPECT_EQ(engine::Font::CurrentCjkRegion(), engine::Font::CjkRegion::Japan);
    EXPECT_EQ(texts.GetString("GOAL"), "ゴール");
    EXPECT_EQ(texts.GetString("TITLE_BUTTON_NEWS"), "お知らせ") << "a built-in text that the table lacks";

    // Before these strings are loaded, a Chinese device displays messages in Traditional Chinese.
    engine::FakeDevice device;
    device.languageCode = "zh-TW";
    texts.LocalLoad();
    EXPECT_EQ(engine::Font::CurrentCjkRegion(), engine::Font::CjkRegion::Taiwan);

    device.languageCode = "en";
    texts.LocalLoad();
    texts = TextManager();
    engine::World::Clear();
}

}  // namespace
