#include "game/start/MasterDataCheck.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/World.h"
#include "engine/storage/File.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "tests/game/core/DeviceFolder.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

struct StartOptions {
    bool isDifferenceMasterHash = false;  // true if the server has reported that the tables are outdated
    bool isTitleScene = true;
};

// Starts the game for the first time, which stores version 1 of all tables on the device. Each test simulates
// the second start.
class MasterDataCheckTest : public testing::Test {
protected:
    MasterDataCheckTest() {
        EncryptUtility::EncryptPassphraseFunc = [] { return "grass"; };
        SaveDataUtility::Initialize();
        for (const auto& table : DatabaseManager::AllDatabaseData())
            server.push_back({std::string(table.Table), 1});

        MasterDataCheck first = Check();
        EXPECT_EQ(first.TableToRequest(), "");
        EXPECT_TRUE(first.StoreTables(SampleArchive()));
        first.SaveVersions();
        EXPECT_NE(Versions().find("m_config:1,"), std::string::npos);

        for (const auto& [name, version] : server) localVersions[name] = version;
        engine::World::Clear();  // simulates a restart
    }
    ~MasterDataCheckTest() {
        engine::World::Clear();
        EncryptUtility::EncryptPassphraseFunc = nullptr;
    }
    void ChangeCountries() {
        std::ranges::find(server, "m_country", &MasterDataCheck::Version::name)->version = 2;
    }
    static std::string Versions() { return SaveDataUtility::GetString(SaveDataUtility::MasterVersion); }
    MasterDataCheck Check(StartOptions start = {}) const {
        return MasterDataCheck(server, localVersions, start.isDifferenceMasterHash, start.isTitleScene);
    }
    // Returns "" if all tables must be requested, and std::nullopt if none.
    std::optional<std::string> TableToRequest(StartOptions start = {}) const {
        return Check(start).TableToRequest();
    }

    DeviceFolder device;
    std::vector<MasterDataCheck::Version> server;
    std::map<std::string, int> localVersions;
};

TEST_F(MasterDataCheckTest, RequestsOnlyChangedTables) {
    EXPECT_EQ(TableToRequest(), std::nullopt);
    EXPECT_TRUE(DatabaseManager::Instance()->GetList("m_countryServer", DatabaseEnum::Server));
    EXPECT_EQ(TableToRequest({.isDifferenceMasterHash = true}), "");

    server[3].version = 0;  // a lower version also counts as a change
    EXPECT_EQ(TableToRequest(), server[3].name);
    EXPECT_EQ(TableToRequest({.isDifferenceMasterHash = true}), server[3].name);

    server[5].version = 2;
    EXPECT_EQ(TableToRequest(), "") << "if several tables have changed, all are requested";

    server[3].version = server[5].version = 1;
    server.push_back({"m_new", 1});
    EXPECT_EQ(TableToRequest(), std::nullopt) << "tables that the client doesn't know are ignored";
}

TEST_F(MasterDataCheckTest, RequestsDamagedTablesAgain) {
    ASSERT_TRUE(SaveDataUtility::Delete("m_countryServer"));
    EXPECT_EQ(TableToRequest({.isTitleScene = false}), std::nullopt);
    EXPECT_EQ(TableToRequest(), "m_country");

    ASSERT_TRUE(SaveDataUtility::EncryptSaveByte("m_skillServer", std::vector<std::uint8_t>{1, 2, 3}));
    engine::World::Clear();
    EXPECT_EQ(TableToRequest(), "") << "two tables are damaged, so all are requested";
}

TEST_F(MasterDataCheckTest, KeepsTheOldVersionsAfterADamagedReply) {
    ChangeCountries();
    MasterDataCheck check = Check();
    const std::string before = Versions();

    EXPECT_FALSE(check.StoreTables(std::vector<std::uint8_t>{1, 2, 3}));
    check.SaveVersions();
    EXPECT_EQ(Versions(), before);

    EXPECT_TRUE(check.StoreTables(TableBytes("m_country", "[{Id: 77}]")));
    EXPECT_EQ(CountryDatabase::Get(77).Id, 77);
    check.SaveVersions();
    EXPECT_TRUE(Versions().find("m_country:2,") != std::string::npos);
}

// If the disk is full, the player can still play, and the tables are downloaded again at the next start.
TEST_F(MasterDataCheckTest, KeepsTheOldVersionsIfTablesCantBeSaved) {
    ChangeCountries();
    MasterDataCheck check = Check();
    const std::string before = Versions();
    // Create a file where the private folder should be, to keep tables from being saved.
    const std::string folder = engine::PrivateFolder();
    std::filesystem::remove_all(folder);
    engine::WriteFile(folder.substr(0, folder.size() - 1), std::vector<std::uint8_t>{0});

    EXPECT_TRUE(check.StoreTables(TableBytes("m_country", "[{Id: 77}]")));

    check.SaveVersions();
    EXPECT_EQ(Versions(), before);
}

}  // namespace
