#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "game/core/Debug.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

class ItemsInEffect : public testing::Test {
protected:
    ItemsInEffect() {
        SetTable("m_config", "[{Id: 1, ConfigKey: 'SERVER_TIMEZONE', Value: '9'}]");
        SetTable(
            "m_item",
            R"([{Id: 10, ItemParam1: 1}, {Id: 20, ItemParam1: 999}, {Id: 21, ItemParam1: 3, ValidityDt: ""},
            {Id: 22, ItemParam1: 4, ValidityDt: "2001/01/01 00:00:00"},
            {Id: 23, ItemParam1: 5, ValidityDt: "2901/01/01 00:00:00"}, {Id: 24, ItemParam1: 6, ValidityDt: "never"}])");
        SetTable("m_uniform", "[{Id: 1, Sleeve1: 7}]");
    }
    ~ItemsInEffect() { engine::World::Clear(); }
};

TEST_F(ItemsInEffect, EquippedItemsCountUntilTheyExpire) {
    struct {
        int base, equipped, item, parameter;
        const char* log;
    } cases[] = {
        {10, 0, 10, 1, ""},
        {10, 20, 20, 999, ""},
        {10, 21, 21, 3, ""},
        {10, 22, 10, 1, ""},  // item 22 has expired
        {10, 23, 23, 5, ""},
        {10, 24, 10, 1, "item 24: wrong ValidityDt never\n"},
        {10, 99, 10, 1, "存在しないアイテムIDです。equipItemId =99\n"},
        {0, 20, 0, 0, "存在しないアイテムIDです。baseItemId =0\n"},  // unknown base item
    };
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.equipped);
        DebugLogCapture log;
        EXPECT_EQ(ItemDatabaseExtention::GetEquipId(expected.base, expected.equipped), expected.item);
        EXPECT_EQ(log.Text(), expected.log);
        EXPECT_EQ(ItemDatabaseExtention::GetEquipItemId(expected.base, expected.equipped),
                  expected.parameter);
    }
}

TEST_F(ItemsInEffect, KitsAreFoundByItem) {
    EXPECT_EQ(ItemDatabaseExtention::GetUniformMaster(10, 0)->Sleeve1, 7);
    DebugLogCapture log;
    EXPECT_FALSE(ItemDatabaseExtention::GetUniformMaster(10, 20));
    EXPECT_EQ(log.Text(), "存在しないユニフォームIDです999\n");
}

TEST_F(ItemsInEffect, StacksAreExpandedToSingleItems) {
    SetTable("m_item", "[{Id: 10, ItemType: 3}, {Id: 11, ItemType: 3}, {Id: 12, ItemType: 9}]");
    List<UserItem> stacks;
    for (auto [id, num] : {std::pair(10, 3), {11, 0}, {12, 2}}) {
        stacks.push_back(std::make_shared<UserItem>());
        stacks.back()->item_id = id;
        stacks.back()->num = num;
    }
    UserDataManager::Instance()->AllUserItemList = stacks;
    EXPECT_EQ(ItemDatabaseExtention::GetItemDataListFromUserItemList().size(), 5u);
    using enum ItemDatabase::ItemType;
    auto staminaItems = ItemDatabaseExtention::GetItemDataListFromUserItemListByType(FootballerStaminaItem);
    ASSERT_EQ(staminaItems.size(), 3u);
    EXPECT_EQ(staminaItems[2]->Id, 10);
}

}  // namespace
