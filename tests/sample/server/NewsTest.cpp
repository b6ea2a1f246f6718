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
    auto itemsAt = [&](std::int64_t time) {
        const std::string page = MakeNewsPage(world, {}, time);
        const std::regex link("item=([A-Z]+)");
        std::vector<std::string> keys;
        for (std::sregex_iterator match(page.begin(), page.end(), link), end; match != end; ++match)
            keys.push_back((*match)[1]);
        return keys;
    };

    const std::regex placeholder("\\{[A-Z]");
    EXPECT_FALSE(std::regex_search(MakeNewsPage(world, {}, Now()), placeholder));

    const auto early = itemsAt(season.StartOf(SequencePhase::SeasonStart));
    EXPECT_EQ(std::ranges::count(early, "BOOTS"), 1);
    EXPECT_EQ(std::ranges::count(early, "CUP"), 0);

    const std::int64_t cup = season.StartOf(SequencePhase::TournamentInit);
    const auto items = itemsAt(cup);
    EXPECT_LT(std::ranges::find(items, "CUP"), std::ranges::find(items, "SEASON"));
    EXPECT_LT(std::ranges::find(items, "SEASON"), std::ranges::find(items, "BOOTS"));
    for (const std::string& key : items) EXPECT_EQ(std::ranges::count(items, key), 1) << key;

    for (const char* key : {"CUP", "BOOTS"}) {
        const NewsRequest request{.itemKey = key};
        const std::string title = Translate(request.languageId, std::string("NEWS_") + key + "_TITLE");
        EXPECT_NE(MakeNewsPage(world, request, cup).find(title), std::string::npos) << title;
    }
}

TEST(News, UseTheSameTranslationsAsTheClient) {
    World world;
    MasterTableSet::LookupScope lookupScope(world.Tables());
    for (const auto& language : LanguageDatabase::GetAll()) {
        TextManager& texts = TextManager::Instance();
        texts.NowLangauage = language.Id;
        texts.LoadMasterText();
        EXPECT_EQ(Translate(language.Id, "COMMON_BUTTON_CLOSE"), texts.GetString("COMMON_BUTTON_CLOSE"))
            << language.LanguageName;
    }
}

}  // namespace
