/*
 * Checks the items, the shop, the login bonuses and the list of asset bundles. Rows refer to one
 * another by ID, so the tests resolve these references with Get and look for icons and banners
 * among the bundled files. A shop item set is what has a price, and the shop items that point to
 * it are its contents. The price test first derives a price per item from plain offers and then
 * holds packs and sales against it, so its two passes can't be swapped.
 */
#include <map>
#include <set>
#include <vector>

#include "game/core/Format.h"
#include "game/masterdata/assets/AssetBundleVersionDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/masterdata/item/LoginBonusDatabase.h"
#include "game/masterdata/item/LoginBonusItemDatabase.h"
#include "game/masterdata/item/MasterHomeBannerDatabase.h"
#include "game/masterdata/item/ShopCategoryDatabase.h"
#include "game/masterdata/item/ShopItemDatabase.h"
#include "game/masterdata/item/ShopItemSetDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "sample/server/Club.h"
#include "tests/sample/tables/SampleTables.h"

using namespace game;
using enum ItemDatabase::ItemType;

namespace {

TEST_F(SampleTables, ItemsReferToExistingRowsAndIcons) {
    std::set<int> clubChoices;
    for (const ItemMaster& item : ItemDatabase::GetAll()) {
        SCOPED_TRACE(item.Id);
        const auto type = static_cast<ItemDatabase::ItemType>(item.ItemType);
        // An emblem's file name is built from its number. Other items name their icon themselves
        // and need it in two sizes.
        if (type == Emblem) {
            EXPECT_TRUE(IsInBundles(Format("icon/emblem/tx_emblem_{0:D4}.png", item.ItemParam1)));
        } else {
            EXPECT_TRUE(IsInBundles(item.IconName + "_m.png")) << item.IconName;
            EXPECT_TRUE(IsInBundles(item.IconName + "_l.png")) << item.IconName;
        }
        // What ItemParam1 refers to depends on the type: a row of the kits, a row of the equipment
        // or, for emblems, the number of a picture.
        if (type == Uniform) UniformDatabase::Get(item.ItemParam1);
        if (type == Equipment) MasterEquipmentDatabase::Get(item.ItemParam1);

        // ItemParam2 is read for emblems and kits only, where 1 marks those that a new club can
        // choose.
        const bool isForNewClubs = (type == Emblem || type == Uniform) && item.ItemParam2 == 1;
        if (isForNewClubs) clubChoices.insert(item.Id);
    }
    constexpr int preselectedEmblem = 1016, preselectedKit = 1020;
    // Both preselected items must be among the choices. They drop out if their row is removed,
    // their type changes or their ItemParam2 is no longer 1.
    EXPECT_TRUE(clubChoices.contains(preselectedEmblem));
    EXPECT_TRUE(clubChoices.contains(preselectedKit));

    EXPECT_EQ(ItemDatabase::Get(1).ItemType, static_cast<int>(CashPoint));
    const int drink = ConfigDatabase::GetConfigKeyInt("SQUAD_STAMINA_RECOVER_ITEMID");
    EXPECT_EQ(ItemDatabase::Get(drink).ItemType, static_cast<int>(FootballerStaminaItem));
}

TEST_F(SampleTables, ShopItemsAndLoginBonusesReferToExistingRows) {
    // The sets don't list their items, so the references are gathered from the items' side to find
    // sets without any.
    std::set<int> setsWithItems;
    for (const auto& item : ShopItemDatabase::GetAll()) {
        ItemDatabase::Get(item.ItemId);
        setsWithItems.insert(item.ShopItemSetId);
    }
    for (const auto& set : ShopItemSetDatabase::GetAll()) {
        ShopCategoryDatabase::Get(set.ShopCategoryId);
        EXPECT_TRUE(setsWithItems.contains(set.Id)) << set.Id;
        EXPECT_TRUE(IsInBundles(set.IconName + "_m.png") || IsInBundles(set.IconName + ".png"))
            << set.IconName;
    }
    for (const auto& page : ShopCategoryDatabase::GetAll())
        EXPECT_TRUE(IsInBundles("BannerImage/text_jpn" + page.BunnerName)) << page.BunnerName;

    for (const auto& bonus : LoginBonusItemDatabase::GetAll()) {
        LoginBonusDatabase::Get(bonus.LoginBonusId);
        // BonusType decides which table BonusId points into: items for one type, footballers'
        // cards for all others.
        if (bonus.BonusType == sample::ObjectType::Item)
            ItemDatabase::Get(bonus.BonusId);
        else
            FootballerDatabase::Get(bonus.BonusId);
    }

    for (const auto& banner : MasterHomeBannerDatabase::GetAll())
        EXPECT_TRUE(banner.BannerPath.starts_with('/')) << banner.BannerPath;
}

// An item pack, or an offer with a sale badge, must cost less than its items cost elsewhere in the shop. The
// description of a pack must say how many there are of each item, because the client doesn't list them.
TEST_F(SampleTables, PacksAndSalesAreWorthTheirPrice) {
    std::map<int, std::vector<ShopItemMaster>> contents;  // by item set
    for (const auto& item : ShopItemDatabase::GetAll()) contents[item.ShopItemSetId].push_back(item);
    auto isReduced = [&](const ShopItemSetMaster& set) {
        const bool isPack = contents[set.Id].size() > 1, hasSaleBadge = set.Recommend == 1;
        return isPack || hasSaleBadge;
    };

    constexpr int byCoins = 1;
    std::map<int, double> regularPrices;  // in coins, by item
    for (const auto& set : ShopItemSetDatabase::GetAll()) {
        // Packs are left out because their price can't be split among different items, and sales
        // because they aren't the regular price.
        if (set.CostType != byCoins || isReduced(set)) continue;
        const ShopItemMaster& item = contents[set.Id].front();
        // A set with 5 pieces for 100 coins gives 20 coins per piece. The cast keeps fractions, so
        // 3 pieces for 100 coins don't count as 33 each. If several plain offers sell the same
        // item, the last one in the table counts.
        regularPrices[item.ItemId] = static_cast<double>(set.CostValue) / item.ItemCount;
    }

    for (const auto& set : ShopItemSetDatabase::GetAll()) {
        if (!isReduced(set)) continue;
        const std::string description = TextDatabase::Get(set.DescriptionTk).TextEng;
        const bool isPack = contents[set.Id].size() > 1;
        double regularPrice = 0;
        for (const auto& item : contents[set.Id]) {
            // If 5 pieces at 20 coins and one at 50 are in a pack, it must cost less than 150. An
            // item without a plain offer counts as 0, because operator[] inserts that, which makes
            // the check stricter.
            regularPrice += item.ItemCount * regularPrices[item.ItemId];
            // A single piece needs no number in the description.
            if (isPack && item.ItemCount > 1)
                EXPECT_NE(description.find(std::to_string(item.ItemCount)), std::string::npos) << description;
        }
        EXPECT_LT(set.CostValue, regularPrice) << set.NameTk;
    }
}

TEST_F(SampleTables, BundlesAreGroupedInPatches) {
    const auto rows = AssetBundleVersionDatabase::GetAll();
    // Ends the test on an empty table, which has no front row to look at.
    ASSERT_FALSE(rows.empty());
    EXPECT_EQ(rows.front().PatchNumber, 0);

    std::set<int> patches;
    std::set<std::string> names;
    for (const auto& row : rows) {
        SCOPED_TRACE(row.AssetBundleName);
        // The second part of insert's result is true only if the patch number is new. For patches
        // 0, 0, 1, 1 it is true, false, true, false, so the hash row must come first in its patch
        // and mustn't occur again later in it.
        const bool isHashRow = patches.insert(row.PatchNumber).second;  // the first row of each patch
        EXPECT_EQ(isHashRow, row.AssetBundleName.ends_with("DataHashString"));
        EXPECT_GE(row.PartitionNumber, 1);
        // A bundle can be listed once in the whole table, not once per patch. Hash rows are
        // exempt.
        if (!isHashRow) EXPECT_TRUE(names.insert(row.AssetBundleName).second);
    }
    EXPECT_GE(patches.size(), 2u);
    for (const char* name : {"common/icon/footballer/footballer_0010", "common/icon/flags_android_zip"})
        EXPECT_TRUE(names.contains(name)) << name;
}

}  // namespace
