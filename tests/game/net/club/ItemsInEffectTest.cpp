/*
 * Checks which items count at the moment: the equipped or the base item, the single items in a
 * stack, and those that the player can still use. ItemDatabaseExtention looks an item up, tests
 * its expiry date and falls back to the base item if necessary; kits and emblems are then found
 * through the ItemParam1 of the item in effect. The list functions start from the stacks in the
 * UserDataManager singleton instead, so a test has to fill these first.
 */
#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/UseUserItemDialog.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

class ItemsInEffect : public testing::Test {
protected:
    ItemsInEffect() {
        SetTable("m_config", "[{Id: 1, ConfigKey: 'SERVER_TIMEZONE', Value: '9'}]");
        // The dates in 2001 and 2901 are so far from today that the time zone can't change the
        // outcome. The date of item 24 can't be parsed.
        SetTable(
            "m_item",
            R"([{Id: 10, ItemParam1: 1}, {Id: 20, ItemParam1: 999}, {Id: 21, ItemParam1: 3, ValidityDt: ""},
            {Id: 22, ItemParam1: 4, ValidityDt: "2001/01/01 00:00:00"},
            {Id: 23, ItemParam1: 5, ValidityDt: "2901/01/01 00:00:00"}, {Id: 24, ItemParam1: 6, ValidityDt: "never"}])");
        // Kit 1 belongs to item 10 through its ItemParam1. There is no kit 999, to which item 20
        // refers.
        SetTable("m_uniform", "[{Id: 1, Sleeve1: 7}]");
    }
    ~ItemsInEffect() { engine::World::Clear(); }
};

TEST_F(ItemsInEffect, EquippedItemsCountUntilTheyExpire) {
    // The base item steps in if the equipped item has expired, is unknown or has an unreadable
    // date. An unknown base item gives 0 even if the equipped item is valid, as with base 0 and
    // item 20.
    struct {
        int base, equipped;   // IDs of the items
        int item, parameter;  // expected item in effect, and its ItemParam1
        const char* log = "";
    } cases[] = {
        // Nothing is equipped.
        {.base = 10, .equipped = 0, .item = 10, .parameter = 1},
        // Items without an expiry date never expire.
        {.base = 10, .equipped = 20, .item = 20, .parameter = 999},
        {.base = 10, .equipped = 21, .item = 21, .parameter = 3},
        // Item 22 has expired; item 23 hasn't.
        {.base = 10, .equipped = 22, .item = 10, .parameter = 1},
        {.base = 10, .equipped = 23, .item = 23, .parameter = 5},
        // Invalid items are reported.
        {.base = 10, .equipped = 24, .item = 10, .parameter = 1, .log = "item 24: wrong ValidityDt never\n"},
        {.base = 10,
         .equipped = 99,
         .item = 10,
         .parameter = 1,
         .log = "存在しないアイテムIDです。equipItemId =99\n"},
        {.base = 0,
         .equipped = 20,
         .item = 0,
         .parameter = 0,
         .log = "存在しないアイテムIDです。baseItemId =0\n"},
    };

    for (const auto& c : cases) {
        SCOPED_TRACE(c.equipped);
        DebugLogCapture log;
        EXPECT_EQ(ItemDatabaseExtention::GetEquipId(c.base, c.equipped), c.item);
        // Compared before the next call, so that the text holds just what GetEquipId wrote.
        EXPECT_EQ(log.Text(), c.log);
        EXPECT_EQ(ItemDatabaseExtention::GetEquipItemId(c.base, c.equipped), c.parameter);
    }
}

TEST_F(ItemsInEffect, KitsAndEmblemsAreFoundByItem) {
    // The emblem is the ItemParam1 of the item, 5 for item 23. There is no base item to fall back
    // to, so an expired item gives 0.
    EXPECT_EQ(ItemDatabaseExtention::GetValidEmblem(23), 5);
    EXPECT_EQ(ItemDatabaseExtention::GetValidEmblem(22), 0) << "the item has expired";
    // Nothing is equipped, so base item 10 decides: its ItemParam1 is 1, the ID of the kit.
    EXPECT_EQ(ItemDatabaseExtention::GetUniformMaster(10, 0)->Sleeve1, 7);

    DebugLogCapture log;
    // Item 20 itself is valid and therefore in effect. That its kit is missing doesn't bring back
    // the kit of item 10; the result is null.
    EXPECT_FALSE(ItemDatabaseExtention::GetUniformMaster(10, 20)) << "item 20 refers to an unknown kit, 999";
    EXPECT_EQ(log.Text(), "存在しないユニフォームIDです999\n");
}

TEST_F(ItemsInEffect, StacksAreExpandedToSingleItems) {
    SetTable("m_item", "[{Id: 10, ItemType: 3}, {Id: 11, ItemType: 3}, {Id: 12, ItemType: 9}]");
    UserDataManager::Instance()->AllUserItemList = {Clone(UserItem{.item_id = 10, .num = 3}),
                                                    Clone(UserItem{.item_id = 11, .num = 0}),
                                                    Clone(UserItem{.item_id = 12, .num = 2})};
    // A stack adds as many entries as it has pieces, so the empty stack of item 11 adds none.
    EXPECT_EQ(ItemDatabaseExtention::GetItemDataListFromUserItemList().size(), 3u + 0u + 2u);

    using enum ItemDatabase::ItemType;
    // ItemType 3 is the stamina type, so the two pieces of item 12 drop out and the three of item
    // 10 remain.
    auto staminaItems = ItemDatabaseExtention::GetItemDataListFromUserItemListByType(FootballerStaminaItem);
    ASSERT_EQ(staminaItems.size(), 3u);
    EXPECT_EQ(staminaItems[2]->Id, 10);
}

TEST_F(ItemsInEffect, UsableItemsAreSortedByExpiry) {
    // Item 13 has expired and item 15 has another type. Item 12 expires a year before item 11, and
    // item 10 has no expiry date.
    SetTable("m_item", R"([{Id: 10, ItemType: 3}, {Id: 11, ItemType: 3, ValidityDt: "2902/01/01 00:00:00"},
        {Id: 12, ItemType: 3, ValidityDt: "2901/01/01 00:00:00"},
        {Id: 13, ItemType: 3, ValidityDt: "2001/01/01 00:00:00"}, {Id: 14, ItemType: 3}, {Id: 15, ItemType: 9}])");
    List<UserItem> owned = Empty;
    for (int id : {10, 11, 12, 13, 15}) owned.push_back(Clone(UserItem{.item_id = id, .num = 1}));
    owned.push_back(Clone(UserItem{.item_id = 14, .num = 0}));
    UserDataManager::Instance()->AllUserItemList = owned;

    std::vector<int> usable;
    for (const auto& item : UseUserItemDialog::UsableItems(ItemDatabase::ItemType::FootballerStaminaItem))
        usable.push_back(item->item_id);
    // The item that expires first comes first, and the one without a date comes last.
    EXPECT_EQ(usable, (std::vector<int>{12, 11, 10})) << "without items that have expired or been used up";
}

}  // namespace
