/*
 * Gives a thread its own copies of the master tables and checks where lookups are answered. The
 * global m_config says 5 and the copy says 7, so a value that is read shows its source. A
 * LookupScope switches one thread to the set for as long as the scope lives.
 */
#include "game/masterdata/frame/MasterTableSet.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/World.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/frame/MasterDataDeserializer.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

// Returns the rows of a config table in which PURCHASE_TIME_OUT has this value.
std::string Config(const char* value) {
    return R"([{ "Id": 1, "ConfigKey": "PURCHASE_TIME_OUT", "Value": ")" + std::string(value) + R"(" }])";
}

TEST(MasterTableSet, IsOnlyUsedWithinALookupScope) {
    SetTable("m_config", Config("5"));
    SetTable("m_country", R"([{ "Id": 3, "IconName": "flag_velm" }])");

    DatabaseManager::TablesByName copies;
    for (auto [table, rows] :
         {std::pair<std::string, std::string>{"m_config", Config("7")}, {"m_country", "[]"}})
        copies[table + "Server"] =
            MasterDataDeserializer::DeserializeMasterData(table + "Server", TableBytes(table, rows));
    MasterTableSet set(std::move(copies));

    const auto read = [] { return ConfigDatabase::GetConfig<int>("PURCHASE_TIME_OUT"); };
    EXPECT_EQ(read(), 5);

    std::thread([&] {
        MasterTableSet::LookupScope scope(set);
        EXPECT_EQ(read(), 7);
        // The copy of m_country is empty, so this miss shows that a lookup within the scope does
        // not fall back to the global table, which has row 3.
        EXPECT_FALSE(CountryDatabase::TryGet(3));
        std::thread([&] { EXPECT_EQ(read(), 5) << "the scope only applies to its own thread"; }).join();
    }).join();

    {
        MasterTableSet::LookupScope scope(set);
        EXPECT_EQ(read(), 7);
    }

    EXPECT_EQ(read(), 5);
    EXPECT_TRUE(CountryDatabase::TryGet(3));
    engine::World::Clear();
}

}  // namespace
