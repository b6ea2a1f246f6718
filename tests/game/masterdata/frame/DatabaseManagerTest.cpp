/*
 * Checks how master tables get into the DatabaseManager: from the server's archive, from copies
 * saved on the device and from the tables that ship with the client. It also covers what happens
 * to damaged data. The fixture prepares a folder for the device, encryption and two tables, which
 * the tests pack into archives with Zip or load directly. The last part feeds randomly damaged
 * tables to MasterDataDeserializer, without a manager.
 */
#include "game/masterdata/frame/DatabaseManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/resources/Resources.h"
#include "engine/storage/File.h"
#include "game/core/SaveDataUtility.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/frame/MasterDataDeserializer.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "game/masterdata/skill/SkillDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "tests/game/assets/Bundles.h"
#include "tests/game/core/DeviceFolder.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;

namespace {

using Bytes = std::vector<std::uint8_t>;

// Creates a ZIP archive of tables, by file name.
Bytes Zip(const std::vector<std::pair<std::string, Bytes>>& tables) {
    Entries entries;
    for (const auto& [name, bytes] : tables) entries.emplace_back(name, engine::AsText(bytes));
    return MakeZip(entries);
}

class DatabaseManagerTest : public testing::Test {
protected:
    // `device` is a member, so its folder exists before this body runs and is removed after the
    // destructor's body has ended.
    DatabaseManagerTest() {
        EncryptUtility::EncryptPassphraseFunc = [] { return "grass"; };
        SaveDataUtility::Initialize();
    }
    ~DatabaseManagerTest() {
        engine::World::Clear();
        EncryptUtility::EncryptPassphraseFunc = nullptr;
    }
    DatabaseManager& Manager() { return *DatabaseManager::Instance(); }

    DeviceFolder device;
    Bytes countries =
        TableBytes("m_country", R"([{Id: 30, NameTk: "C_30"}, {Id: 10, NameTk: "C_10"}, {Id: 20}])");
    // The key A occurs twice and the last row has no key, to test how rows are matched by key.
    Bytes texts = TableBytes("m_text", R"([
            {Id: 1, TextKey: "A", TextEng: "old"}, {Id: 2, TextKey: "B", TextEng: "b"},
            {Id: 3, TextKey: "A", TextEng: "new"}, {Id: 4, TextEng: "keyless"}])");
};

TEST_F(DatabaseManagerTest, AnArchiveReplacesTheTables) {
    // The table name comes from the file name without its folder. A table that the program doesn't
    // know, such as m_tomorrow, doesn't make the archive fail.
    EXPECT_TRUE(Manager().LoadMasterDataFromBinary(
        Zip({{"m_country.bytes", countries}, {"sub/m_text.bytes", texts}, {"m_tomorrow.bytes", {1, 2}}}),
        ""));

    const auto all = CountryDatabase::GetAll();
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[0].Id, 30);  // rows keep the order of the table
    EXPECT_EQ(CountryDatabase::Get(10).NameTk, "C_10");
    EXPECT_FALSE(CountryDatabase::Get(20).NameTk.HasValue());

    // If two rows have the same text key, only the later one is kept, at the position of the first.
    const auto allTexts = TextDatabase::GetAll();
    // Four rows become two: those with key A are merged, and the one without a key is dropped.
    ASSERT_EQ(allTexts.size(), 2u);
    EXPECT_EQ(allTexts[0].TextEng, "new");
    EXPECT_EQ(TextDatabase::Get("B").TextEng, "b");
}

TEST_F(DatabaseManagerTest, DamagedDataKeepsTheOldTables) {
    ASSERT_TRUE(Manager().LoadMasterDataFromBinary(countries, "m_country"));
    const Bytes skills = TableBytes("m_skill", "[{Id: 1}]");
    Bytes archive = Zip({{"m_skill.bytes", skills}, {"m_country.bytes", countries}});
    // Finding the table's bytes unchanged in the archive works because MakeZip stores them
    // uncompressed. The assertion below guards this, since the iterator is written through
    // afterwards.
    const auto storedCountries =
        std::search(archive.begin(), archive.end(), countries.begin(), countries.end());
    ASSERT_NE(storedCountries, archive.end());
    // One changed bit is enough: the contents no longer match the checksum in the archive.
    storedCountries[12] ^= 1;

    DebugLogCapture log;
    EXPECT_FALSE(Manager().LoadMasterDataFromBinary(archive, ""));
    EXPECT_TRUE(log.Contains("Read zip before, 対象ファイル: m_countryServer"));
    // m_skill comes before the damaged entry and has been loaded, although the call as a whole
    // returned false.
    EXPECT_TRUE(SkillDatabase::TryGet(1));
    EXPECT_FALSE(Manager().SaveMasterDataFromBinary(archive, ""));

    EXPECT_FALSE(Manager().LoadMasterDataFromBinary({}, ""));
    EXPECT_TRUE(log.Contains("ZIPストリーム時点で失敗しています"));
    EXPECT_FALSE(Manager().LoadMasterDataFromBinary({}, "m_country"));

    // Unlike text keys, repeated numeric IDs make the whole table invalid.
    const Bytes duplicateIds = TableBytes("m_country", "[{Id: 5}, {Id: 5}]");
    EXPECT_FALSE(Manager().LoadMasterDataFromBinary(duplicateIds, "m_country"));

    // After all these failures, the three countries from the start of the test are still there.
    EXPECT_EQ(CountryDatabase::GetAll().size(), 3u);
}

TEST_F(DatabaseManagerTest, TablesAreRestoredFromTheDevice) {
    const Bytes archive = Zip({{"m_country.bytes", countries}, {"m_text.bytes", texts}});
    ASSERT_TRUE(Manager().SaveMasterDataFromBinary(archive, ""));

    // The result lists the tables that couldn't be restored. m_skill was never saved.
    EXPECT_EQ(Manager().LoadCaches({"m_skill", "m_country"}), std::vector<std::string>{"m_skill"});
    EXPECT_TRUE(Manager().GetList("m_countryServer", DatabaseEnum::Server));
    // m_text was saved but not requested. Saving alone doesn't load a table, and LoadCaches
    // restores just the tables it is given.
    EXPECT_FALSE(Manager().GetList("m_textServer", DatabaseEnum::Server));
}

TEST_F(DatabaseManagerTest, ShippedKeysGiveEmptyRecordsWithoutALog) {
    engine::World::Clear();
    // Makes A a key of the client's table m_text. The lookups below depend on it.
    engine::WriteFile((device.path / "MasterDataBinary/m_textClient.bytes").string(), texts);
    engine::Resources::SetFolder(device.path.string());
    Manager().LoadClientMasterData();
    engine::Resources::SetFolder("");

    DebugLogCapture log;
    Manager().LoadClientMasterData();  // loads the tables that ship with the client
    EXPECT_FALSE(log.Contains("Load error")) << log.Text();
    EXPECT_FALSE(log.Contains("Initialize Error"));

    log.Clear();
    // With an empty table from the server, A is known from the client alone. It is then found
    // without a message, but its record has no text, although the client's file contains one.
    SetTable("m_text", "[]");
    EXPECT_TRUE(TextDatabase::TryGet("A"));
    EXPECT_FALSE(TextDatabase::Get("A").TextEng.HasValue());
    EXPECT_FALSE(log.Contains("存在しない"));

    TextDatabase::Get("NOWHERE");
    EXPECT_TRUE(log.Contains("存在しないキーです。 Key: NOWHERE ClassName: TextMaster"));

    // Tables with numeric IDs ship without rows, because each server uses its own IDs.
    EXPECT_EQ(Manager().GetList("m_skill_captainClient", DatabaseEnum::Client)->Count(), 0u);
}

// Randomly damages copies of a table. Each copy must either be rejected when it is loaded, or be safe to
// read. Returns the number of rows that were read.
template <class Master>
int ReadDamagedCopies(const std::string& rows, int count) {
    const std::string name = std::string(Master::TableName) + "Server";
    const Bytes validTable = TableBytes(Master::TableName, rows);
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 random(5);
    int read = 0;
    for (int i = 0; i < count; i++) {
        Bytes copy = validTable;
        const unsigned changes = 1 + random() % 4;
        // A position can be hit twice and the new byte can equal the old one, so some copies stay
        // intact.
        for (unsigned n = 0; n < changes; n++) copy[random() % copy.size()] = random();
        // About one copy in eight is also cut off, possibly down to nothing.
        if (random() % 8 == 0) copy.resize(random() % copy.size());

        try {
            // Other exceptions than std::runtime_error aren't caught and fail the test. Rows read
            // before an exception stay in the count.
            const MasterRowsRef rows = MasterDataDeserializer::DeserializeMasterData(name, copy);
            for (auto row : *rows) {
                Master record;
                record.Read(*row);
                read++;
            }
        } catch (const std::runtime_error&) {
        }
    }
    return read;
}

TEST(MasterDataDeserializer, SurvivesTenThousandDamagedCopies) {
    // The lower bound matters: without it, a deserializer that rejected each copy would pass too.
    // The three calls make 4000 + 3000 + 3000 copies and cover numbers, strings and a boolean.
    EXPECT_GT(
        ReadDamagedCopies<FootballerMaster>(
            R"([{Id: 1, PersonId: 7, Version: "A", RarityId: 3}, {Id: 2, IconName: "x"}, {Id: 3}])", 4000),
        100);
    EXPECT_GT(ReadDamagedCopies<TextMaster>(
                  R"([{Id: 1, TextKey: "A", TextJpn: "あ"}, {Id: 2, TextKey: "B"}])", 3000),
              100);
    EXPECT_GT(
        ReadDamagedCopies<ChallengeMatchMaster>(R"([{Id: 1, IsHome: true, TeamNameTk: "T"}, {Id: 2}])", 3000),
        100);
}

}  // namespace
