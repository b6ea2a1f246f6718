/*
 * Checks the news pages that MakeNewsPage renders for a World at a given time, plus the
 * translations behind them. The tests look for expected pieces of text in the returned string:
 * item links, dates, titles, pictures and scene links. Expected dates go through the same date
 * format text as the page, so they hold for whatever format the language uses. Two tests change
 * state that belongs to the whole process, the TZ variable and the TextManager singleton, and put
 * it back before they end.
 */
#include "sample/server/News.h"

#include <gtest/gtest.h>

#include <regex>

#include "game/core/TextManager.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "sample/server/Texts.h"
#include "sample/server/World.h"

using namespace game;
using namespace sample;

namespace {

// Each news item is listed once, from its date on, and has its own page. The newest items come first.
TEST(News, ListsItemsFromTheirDateOn) {
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    const SeasonCalendar season = world.Calendar(Now());
    // Returns the item keys in page order, with duplicates kept, so that both order and repetition
    // can be checked.
    auto itemsAt = [&](std::int64_t time) {
        const std::string page = MakeNewsPage(world, {}, time);
        const std::regex link("item=([A-Z]+)");
        std::vector<std::string> keys;
        for (std::sregex_iterator match(page.begin(), page.end(), link), end; match != end; ++match)
            keys.push_back((*match)[1]);
        return keys;
    };

    // An opening brace followed by a capital letter means that a placeholder in a text was left
    // unfilled.
    const std::regex placeholder("\\{[A-Z]");
    EXPECT_FALSE(std::regex_search(MakeNewsPage(world, {}, Now()), placeholder));

    const auto early = itemsAt(season.StartOf(SequencePhase::SeasonStart));
    EXPECT_EQ(std::ranges::count(early, "BOOTS"), 1);
    EXPECT_EQ(std::ranges::count(early, "CUP"), 0);

    const std::int64_t cup = season.StartOf(SequencePhase::TournamentInit);
    const auto items = itemsAt(cup);
    // A missing CUP or SEASON fails here too, because find then returns the end iterator, which
    // isn't less than any other.
    EXPECT_LT(std::ranges::find(items, "CUP"), std::ranges::find(items, "SEASON"));
    EXPECT_LT(std::ranges::find(items, "SEASON"), std::ranges::find(items, "BOOTS"));
    for (const std::string& key : items) EXPECT_EQ(std::ranges::count(items, key), 1) << key;

    // The list shows the last day of events that end on Sunday.
    const std::string sunday = DateTime::FromUnix(EndOfWeek(cup))
                                   .ToLocalTime()
                                   .ToString(Translate(NewsRequest().languageId, "COMMON_DATE_YMD"));
    EXPECT_NE(MakeNewsPage(world, {}, cup).find(sunday), std::string::npos);

    constexpr struct {
        const char *key, *picture, *scene;
        SequencePhase since;
    } pages[] = {
        {.key = "CUP",
         .picture = "news-cup",
         .scene = "Championship",
         .since = SequencePhase::TournamentInit},
        {.key = "BOOTS", .picture = "news-boots", .scene = "Shop", .since = SequencePhase::SeasonStart}};
    for (const auto& row : pages) {
        const NewsRequest request{.isLoggedIn = true, .itemKey = row.key};
        const std::string page = MakeNewsPage(world, request, cup);
        const std::string dateFormat = Translate(request.languageId, "COMMON_DATE_YMD");
        for (const std::string& text :
             {Translate(request.languageId, std::string("NEWS_") + row.key + "_TITLE"),
              DateTime::FromUnix(season.StartOf(row.since)).ToLocalTime().ToString(dateFormat),
              std::string(row.picture), std::string("scene://") + row.scene})
            EXPECT_NE(page.find(text), std::string::npos) << text;
        EXPECT_EQ(MakeNewsPage(world, {.itemKey = row.key}, cup).find("scene://"), std::string::npos)
            << "players who aren't logged in can't open other screens";
    }
}

TEST(News, HaveDatesInThePlayersTimeZone) {
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    const char* zone = getenv("TZ");
    // The value is copied because setenv may invalidate the pointer from getenv. Later the pointer
    // is only compared with null, which tells an unset TZ from an empty one.
    const std::string zoneBefore = zone ? zone : "";
    setenv("TZ", "DEV+8", 1);  // eight hours behind UTC
    tzset();
    // With the time read as UTC, 01:00 on 1 January is 17:00 on 31 December in this zone, so the
    // page must show the previous year.
    const std::string page = MakeNewsPage(world, {.itemKey = "MISSIONS"}, ParseDate("2027-01-01 01:00:00"));
    zone ? setenv("TZ", zoneBefore.c_str(), 1) : unsetenv("TZ");
    tzset();

    const std::string newYearsEve =
        DateTime(2026, 12, 31).ToString(Translate(NewsRequest().languageId, "COMMON_DATE_YMD"));
    EXPECT_NE(page.find(newYearsEve), std::string::npos);
}

TEST(News, UseTheSameTranslationsAsTheClient) {
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    TextManager& texts = TextManager::Instance();
    const int initialLanguage = texts.NowLangauage;
    for (const auto& language : LanguageDatabase::GetAll()) {
        texts.NowLangauage = language.Id;
        // The texts are loaded again after each change of language, so that GetString answers in
        // the language being compared.
        texts.LoadMasterText();
        EXPECT_EQ(Translate(language.Id, "COMMON_BUTTON_CLOSE"), texts.GetString("COMMON_BUTTON_CLOSE"))
            << language.LanguageName;
    }
    // The language is put back before Initialize, so that later tests in this process don't start
    // with the last language of the loop.
    texts.NowLangauage = initialLanguage;
    texts.Initialize();
}

}  // namespace
