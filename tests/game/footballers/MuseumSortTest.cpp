/*
 * Sorts three cards by number, total power, attribute and rarity, and compares the resulting order
 * of their ids. The cards get their master data from tables set by the test, while the total power
 * is assigned directly.
 */
#include "game/footballers/museum/MuseumSort.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

TEST(MuseumSort, SortsCardsByTheSelectedValue) {
    SetTable("m_footballer_rarity", "[{Id: 1, StarNum: 4}, {Id: 2, StarNum: 3}, {Id: 3, StarNum: 6}]");
    SetTable("m_footballer",
             R"([{Id: 1, RarityId: 1, AttributeType: 4}, {Id: 2, RarityId: 2, AttributeType: 3},
                                 {Id: 3, RarityId: 3, AttributeType: 1}])");
    MuseumSortExtension::Cards cards;
    for (auto [id, power] : {std::pair(1, 80), {2, 90}, {3, 70}}) {
        cards.push_back({.FootballerMasterData = FootballerDatabase::Get(id)});
        cards.back().TotalPower = power;
    }

    // Rarity goes by the number of stars, 4, 3 and 6, which gives 213; the ids of the rarities
    // would give 123. The argument true asks for ascending order: the powers 80, 90 and 70 give
    // 312.
    for (auto [type, expected] : {std::pair(MuseumSortType::No, "123"),
                                  {MuseumSortType::Total, "312"},
                                  {MuseumSortType::Attribute, "321"},
                                  {MuseumSortType::Rarity, "213"}}) {
        std::string ids;
        for (const auto& card : MuseumSortExtension::GetSortedNodeList(cards, type, true))
            ids += std::to_string(card.FootballerMasterData.Id);
        EXPECT_EQ(ids, expected) << EnumName(type);
    }
    engine::World::Clear();
}
