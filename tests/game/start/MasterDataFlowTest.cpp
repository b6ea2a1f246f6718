#include <algorithm>

#include "engine/web/WebRequest.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/region/CountryDatabase.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/net/GameServer.h"

using namespace game;

namespace {

// The title's check of the master tables, with a server that has all tables.
class MasterDataFlow : public GameServer {
protected:
    MasterDataFlow() {
        for (const auto& table : DatabaseManager::AllDatabaseData()) versions[std::string(table.Table)] = 1;
        answer = [this](const httplib::Request& request, httplib::Response& response) {
            if (request.path.ends_with("get_master_version")) {
                std::string list;
                for (const auto& [name, version] : versions)
                    list += (list.empty() ? "" : ",") + (R"({"name":")" + name) + R"(","version":)" +
                            std::to_string(version) + "}";
                response.set_content(Reply(0, R"(,"version_total":1,"version_list":[)" + list + "]"),
                                     "application/json");
            } else {
                auto bytes = request.body == "{}" ? SampleArchive() : TableBytes("m_country", "[{Id: 77}]");
                if (damaged-- > 0) bytes.resize(bytes.size() / 2);
                response.set_content(std::string(bytes.begin(), bytes.end()), "application/octet-stream");
            }
        };
    }

    // Restarts the game on the same device and runs the check. Returns the requested tables.
    std::string NextStart() {
        engine::World::Clear();
        requests.clear();
        auto game = GameManager::Instance();
        game->MasterVersion = held;
        EXPECT_TRUE(Finish(game->StartGetMasterData(true)));
        EXPECT_TRUE(game->IsGetMasterDataEnd);
        EXPECT_FALSE(game->IsBusyGetMasterDataAPI);
        std::string asked;
        for (const ReceivedRequest& request : requests)
            if (request.target.find("get_master_data") != std::string::npos) asked += request.body;
        return asked;
    }

    std::map<std::string, int> versions, held;
    int damaged = 0;
};

TEST_F(MasterDataFlow, EachStartFetchesWhatIsMissing) {
    EXPECT_EQ(NextStart(), "{}");
    EXPECT_EQ(CountryDatabase::GetAll().size(), 24u);
    held = versions;
    EXPECT_EQ(NextStart(), "");
    EXPECT_EQ(CountryDatabase::GetAll().size(), 24u);
    versions["m_country"] = 2;
    EXPECT_EQ(NextStart(), R"({"name":"m_country"})");
    EXPECT_EQ(CountryDatabase::GetAll().size(), 1u);
}

TEST_F(MasterDataFlow, ADamagedReplyAsksThePlayer) {
    damaged = 1;
    SaveDataUtility::Set(SaveDataUtility::MasterVersion, "old");
    bool isUpToDate = false;
    auto flow = Start(Keep(GameManager::Instance()->DownloadAllMasterData(true), isUpToDate));
    WaitUntil([&] { return !dialogs.empty(); });
    EXPECT_EQ(SaveDataUtility::GetString(SaveDataUtility::MasterVersion), "old");
    dialogs.back().first.action();  // retry
    WaitUntil([&] { return !flow.IsRunning(); });
    EXPECT_TRUE(isUpToDate);
    EXPECT_NE(SaveDataUtility::GetString(SaveDataUtility::MasterVersion).find("m_country:1,"),
              std::string::npos);
}

}  // namespace
