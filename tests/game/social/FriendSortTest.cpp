/*
 * Checks the order of the friend list and what a row displays for a club. Club turns a few
 * readable values into the data of a list entry and is used by all tests here. The row tests pass
 * this data to SetupNode on an instance of the prefab and then read the result from its child
 * objects, which they find by name.
 */
#include "game/social/FriendSort.h"

#include <gtest/gtest.h>

#include "game/core/TextManager.h"
#include "game/social/FriendListItem.h"
#include "game/ui/MenuUtility.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using enum FriendSortType;

namespace {

struct ClubValues {
    const char* name;
    int level, division;
    double hoursSinceLogin;
};

FriendListItemData Club(const ClubValues& values) {
    FriendListItemData club;
    club.ClubName = values.name;
    club.ClubLv = values.level;
    club.DivisionID = values.division;
    // The login is counted back from the current time, so 5 hours become 18000 seconds ago. The
    // clock is read anew for each club, but the gaps of hours between the clubs outweigh the
    // difference.
    club.LastLoginDate = MenuUtility::CurrentTime().AddSeconds(-values.hoursSinceLogin * 3600);
    return club;
}

TEST(FriendSort, SortsClubsByTheSelectedValue) {
    // Two clubs share the level 3 and two the division 1, to show what happens to equal values.
    // The names differ in case and have an umlaut, because a comparison of bytes would put
    // "Zephyr" first and "Ägir" last.
    const std::vector clubs{Club({.name = "Zephyr", .level = 3, .division = 1, .hoursSinceLogin = 5}),
                            Club({.name = "Ägir", .level = 7, .division = 1, .hoursSinceLogin = 1}),
                            Club({.name = "berg", .level = 3, .division = 4, .hoursSinceLogin = 90})};
    // Equal clubs keep their original order in both directions, so a descending list isn't just
    // the reversed ascending one: by level, Zephyr comes before berg in both. For LastLogin,
    // ascending refers to the time since the login, so the club that was online last comes first.
    // Non leaves the order alone.
    struct {
        FriendSortType type;
        bool isAscending;
        const char* names;
    } cases[] = {
        {.type = ClubName, .isAscending = true, .names = "Ägir berg Zephyr "},
        {.type = ClubName, .isAscending = false, .names = "Zephyr berg Ägir "},
        {.type = LastLogin, .isAscending = true, .names = "Ägir Zephyr berg "},
        {.type = LastLogin, .isAscending = false, .names = "berg Zephyr Ägir "},
        {.type = ClubLevel, .isAscending = false, .names = "Ägir Zephyr berg "},
        {.type = ClubLevel, .isAscending = true, .names = "Zephyr berg Ägir "},
        {.type = CSDivision, .isAscending = false, .names = "berg Zephyr Ägir "},
        {.type = Non, .isAscending = false, .names = "Zephyr Ägir berg "},
    };

    for (const auto& c : cases) {
        std::string names;
        for (const auto& club : FriendSortExtensions::GetSortedNodeList(clubs, c.type, c.isAscending))
            names += club.ClubName + " ";
        EXPECT_EQ(names, c.names) << "type " << static_cast<int>(c.type)
                                  << (c.isAscending ? " ascending" : " descending");
    }
}

using FriendRow = TouchFixture;

TEST_F(FriendRow, DisplaysTheBadgeOfTheClubsDivision) {
    auto row = engine::Instantiate<FriendListItem>("UI/Friend/Prefabs/FriendRow");
    constexpr int divisionC = 1;
    row->SetupNode(Club({.name = "Zephyr", .level = 4, .division = divisionC, .hoursSinceLogin = 5}),
                   nullptr);
    EXPECT_EQ(row->Object()->Find("Division")->Get<engine::Image>()->GetSprite()->name, "division-c");
}

TEST_F(FriendRow, OffersTheActionsOfTheCurrentTab) {
    using enum FriendListItemData::ButtonSetType;
    const std::pair<FriendListItemData::ButtonSetType, std::string> cases[] = {
        {FriendList, "FriendlyMatch "},
        {RequestList, "Deny Accept "},
        {SentList, "Cancel "},
        {SearchView, "Request "},
    };
    // All tabs share one row, so SetupNode must also hide the buttons of the previous tab.
    // FriendlyMatch, for example, has to disappear when RequestList follows FriendList.
    auto row = engine::Instantiate<FriendListItem>("UI/Friend/Prefabs/FriendRow");
    auto club = Club({.name = "Zephyr", .level = 4, .division = 1, .hoursSinceLogin = 5});
    for (const auto& [tab, actions] : cases) {
        club.buttonSetType = tab;
        row->SetupNode(club, nullptr);
        std::string visibleButtons;
        for (const auto& button : row->Object()->Find("Buttons")->Children())
            if (button->ActiveSelf()) visibleButtons += button->name + " ";
        EXPECT_EQ(visibleButtons, actions);
    }
}

}  // namespace
