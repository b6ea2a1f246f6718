/*
 * Runs a game server and an asset host side by side and connects their user with both.
 * Construction reads the deployment settings, tells the game server where the asset host is and
 * starts both; Settings() then combines the same deployment data with the address and keys of the
 * game server. Command() handles help, the clock and the asset host's commands here and passes
 * everything else to the game server, as the remaining methods do with their calls.
 */
#include "sample/SampleWorld.h"

#include <boost/json.hpp>
#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <stdexcept>

#include "engine/storage/File.h"
#include "sample/assets/AssetHost.h"
#include "sample/server/Clock.h"
#include "sample/server/GameServer.h"

namespace sample {
namespace {

constexpr const char* help =
    "answer PATH CODE | fail PATH | drop PATH | lose PATH | delay PATH SECONDS [once [COUNT]], clear, "
    "stop, start, know, forget, logout, raise TABLE, "
    "season next|fixed|leave|none|STEP [start|progress] [MINUTES] [forfeit] [byes], challenge won, "
    "match EVENT … GOALS-GOALS seed NUMBER, recruit ID …|end SECONDS|none, friends, away DAYS, "
    "have ITEM|vitality|level|places|extensions COUNT, present item|footballer NUMBER COUNT [SECONDS], "
    "elsewhere PATH BODY, sale SECONDS, maintenance [off], update [off], ban LEVEL, "
    "assets stop|start|delay SECONDS|refuse|lack|cut|clear, seed NUMBER, wait SECONDS";

// The file is found relative to the executable, so the working directory doesn't matter. Malformed
// JSON or a top level that isn't an object also ends in an exception.
boost::json::object ReadDeployment() {
    const std::string file =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample/deployment.json";
    const auto content = engine::ReadFile(file);
    if (!content) throw std::runtime_error("can't read the deployment settings in " + file);
    return boost::json::parse(engine::AsText(*content)).as_object();
}

GameServer::Settings ServerSettings(const boost::json::object& deployment, const std::string& saveFile) {
    const auto& account = deployment.at("sampleAccount").as_object();
    auto text = [](const boost::json::object& object, const char* key) {
        return std::string(object.at(key).as_string());
    };
    return {.requestKey = text(deployment, "requestKey"),
            .saveFile = saveFile,
            .changeId = text(account, "changeId"),
            .changePassword = text(account, "changePassword")};
}

std::vector<std::string> SplitIntoWords(const std::string& line) {
    std::istringstream stream(line);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

}  // namespace

struct SampleWorld::Servers {
    explicit Servers(const std::string& saveFile)
        : deployment(ReadDeployment()), game(ServerSettings(deployment, saveFile)) {}

    // Must stay above `game`, which is initialized from it. Members are destroyed in reverse
    // order, so the game server goes before the asset host whose address it was given.
    boost::json::object deployment;
    AssetHost assets;
    GameServer game;
};

SampleWorld::SampleWorld(const std::string& saveFile) : servers(std::make_unique<Servers>(saveFile)) {
    servers->assets.Start();
    servers->game.SetAssetHost(servers->assets.Address());
    servers->game.Start();
}

// Defined here because the unique_ptr can only delete `Servers` where that struct is complete.
SampleWorld::~SampleWorld() = default;

bool SampleWorld::IsNew() const { return servers->game.IsNew(); }

// Omits the credentials of the sample account, because only the game server needs them.
std::string SampleWorld::Settings() const {
    // A copy, so the stored deployment still contains the account and the original hosts at the
    // next call.
    boost::json::object settings = servers->deployment;
    settings.erase("sampleAccount");
    settings["storeKey"] = servers->game.StoreKey();
    settings["socialAccount"].as_object()["id"] = servers->game.SocialAccount();
    settings["apiHosts"] = {{"QVT_Production", servers->game.Address()}};
    return boost::json::serialize(settings);
}

std::string SampleWorld::Command(const std::string& line) {
    const std::vector<std::string> words = SplitIntoWords(line);
    if (words.empty() || words[0] == "help") return help;

    if (words[0] == "assets") {
        // Only whitespace can precede the first word, so the first match is the word itself. In "
        // assets delay 2" it ends at 2 + 6 = 8, and the asset host gets " delay 2".
        const std::size_t endOfWord = line.find(words[0]) + words[0].size();
        return servers->assets.Command(line.substr(endOfWord));
    }
    if (words[0] == "wait" && words.size() == 2) {
        // Waits add up: "wait 60" and "wait 30" advance the clock by 90 seconds in total.
        clockOffset += std::atoll(words[1].c_str());
        return "";
    }
    return servers->game.Command(words);
}

bool SampleWorld::ClearRequestsIfReceived(const std::string& path) {
    return servers->game.ClearRequestsIfReceived(path);
}
std::string SampleWorld::TakeRequests() { return servers->game.TakeRequests(); }
int SampleWorld::CountRequests() { return servers->game.CountRequests(); }
std::string SampleWorld::InventoryOf(int userId) { return servers->game.InventoryOf(userId); }
void SampleWorld::RecordTo(const std::string& file) { servers->game.RecordTo(file); }

}  // namespace sample
