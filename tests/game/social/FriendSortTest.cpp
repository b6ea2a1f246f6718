#include "game/social/FriendSort.h"

#include <gtest/gtest.h>

#include "game/core/TextManager.h"
#include "game/social/FriendListItem.h"
#include "game/ui/MenuUtility.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using enum FriendSortType;

namespace {

FriendListItemData Club(const char* name, int level, int division, double hoursSinceLogin) {
    FriendListItemData club;
    club.ClubName = name;
    club.ClubLv = level;
    club.DivisionID = division;
    club.LastLoginDate = MenuUtility::CurrentTime();
    club.LastLoginDate = club.LastLoginDate.AddSeconds(-hoursSinceLogin * 3600);
    return club;
}

TEST(FriendSort, SortsClubsByTheSelectedValue) {
    const std::vector clubs{Club("Zephyr", 3, 1, 5), Club("Ägir", 7, 1, 1), Club("berg", 3, 4, 90)};
    struct Case {
        FriendSortType type;
        bool isAscending;
        const char* names;
    };
    for (const Case& c : {Case{ClubName, true, "Ägir berg Zephyr "},
                          {ClubName, false, "Zephyr berg Ägir "},
                          {LastLogin, true, "Ägir Zephyr berg "},
                          {LastLogin, false, "berg Zephyr Ägir "},
                          {ClubLevel, false, "Ägir Zephyr berg "},
                          {ClubLevel, true, "Zephyr berg Ägir "},
                          {CSDivision, false, "berg Zephyr Ägir "},
                          {Non, false, "Zephyr Ägir berg "}}) {
        std::string names;
        for (const auto& club : FriendSortExtensions::GetSortedNodeList(clubs, c.type, c.isAscending))
            names += club.ClubName + " ";
        EXPECT_EQ(names, c.names) << static_cast<int>(c.type) << c.isAscending;
    }
}

using FriendRow = TouchFixture;

TEST_F(FriendRow, DisplaysTheBadgeOfTheClubsDivision) {
    auto row = engine::Instantiate<FriendListItem>("UI/Friend/Prefabs/FriendRow");
    row->SetupNode(Club("Zephyr", 4, 1, 5), nullptr);
    EXPECT_EQ(row->Object()->Find("Division")->Get<engine::Image>()->GetSprite()->name, "division-c");
}

}  // namespace
