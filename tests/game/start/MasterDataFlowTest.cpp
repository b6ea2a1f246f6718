/*
 * Runs the whole update of the master tables, from the version request to the loaded tables. The
 * simulated server builds its version list from a map that the tests change, and sends either the
 * full archive or a single table, depending on the request body. NextStart imitates a restart and
 * returns what was requested, so a test can compare it with the versions on both sides.
 */
#include <algorithm>

#include "engine/web/WebRequest.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

// Updates the master tables in the same way as the title screen, from a server that has all tables.
class MasterDataFlow : public GameServer {
protected:
    MasterDataFlow() {
        for (const auto& table : DatabaseManager::AllDatabaseData()) versions[std::string(table.Table)] = 1;
        answer = [this](const httplib::Request& request, httplib::Response& response) {
            if (request.path.ends_with("get_master_version")) {
                response.set_content(VersionReply(), "application/json");
            } else {
                // An empty JSON object asks for all tables. Any other body gets a country table
                // with a single entry, so the number of countries shows which reply was loaded: 24
                // or 1.
                auto bytes = request.body == "{}" ? SampleArchive() : TableBytes("m_country", "[{Id: 77}]");
                // Counts only replies with tables, not version lists. With damagedReplies at 1,
                // the first is cut in half and the next is sent whole.
                if (damagedReplies-- > 0) bytes.resize(bytes.size() / 2);
                response.set_content(std::string(bytes.begin(), bytes.end()), "application/octet-stream");
            }
        };
    }

    std::string VersionReply() const {
        std::string list;
        for (const auto& [name, version] : versions) {
            if (!list.empty()) list += ",";
            list += R"({"name":")" + name + R"(","version":)" + std::to_string(version) + "}";
        }
        return Reply(0, R"(,"version_total":1,"version_list":[)" + list + "]");
    }

    // Simulates a restart of the game on the same device, and updates the tables. Returns the bodies of all
    // requests for tables.
    std::string NextStart() {
        engine::World::Clear();
        requests.clear();
        auto game = GameManager::Instance();
        // Clearing the world discards the old GameManager, so the versions on the device are
        // handed to the new one before the update starts.
        game->MasterVersion = localVersions;
        EXPECT_TRUE(Finish(game->StartGetMasterData(true)));
        EXPECT_TRUE(game->IsGetMasterDataEnd);
        EXPECT_FALSE(game->IsBusyGetMasterDataAPI);

        std::string bodies;
        for (const ReceivedRequest& request : requests)
            if (request.target.find("get_master_data") != std::string::npos) bodies += request.body;
        return bodies;
    }

    std::map<std::string, int> versions;       // table versions on the server
    std::map<std::string, int> localVersions;  // table versions on the device
    int damagedReplies = 0;                    // number of upcoming replies to truncate
};

TEST_F(MasterDataFlow, EachStartRequestsOnlyOutdatedTables) {
    EXPECT_EQ(NextStart(), "{}") << "the first start requests all tables";
    EXPECT_EQ(CountryDatabase::GetAll().size(), 24u);

    localVersions = versions;
    EXPECT_EQ(NextStart(), "");
    // Nothing was downloaded this time, so the 24 countries come from the tables saved by the
    // first start.
    EXPECT_EQ(CountryDatabase::GetAll().size(), 24u);

    versions["m_country"] = 2;
    EXPECT_EQ(NextStart(), R"({"name":"m_country"})");
    EXPECT_EQ(CountryDatabase::GetAll().size(), 1u);
}

TEST_F(MasterDataFlow, AsksThePlayerToRetryAfterADamagedReply) {
    damagedReplies = 1;
    // Serves only as a marker that shows whether the saved versions have been overwritten.
    SaveDataUtility::Set(SaveDataUtility::MasterVersion, "old");

    bool isUpToDate = false;
    auto flow = Start(Keep(GameManager::Instance()->DownloadAllMasterData(true), isUpToDate));
    WaitForErrorDialog();
    EXPECT_EQ(SaveDataUtility::GetString(SaveDataUtility::MasterVersion), "old");

    dialogs.back().first.action();  // taps "Retry"
    WaitForEndOf(flow);

    EXPECT_TRUE(isUpToDate);
    EXPECT_NE(SaveDataUtility::GetString(SaveDataUtility::MasterVersion).find("m_country:1,"),
              std::string::npos);
}

}  // namespace
