#include "sample/server/GameServer.h"

#include <httplib.h>

#include <algorithm>
#include <boost/json.hpp>

#include "game/core/EncryptUtility.h"
#include "game/core/Utility.h"
#include "game/masterdata/competition/ChampionshipSequenceDatabase.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/net/AccountMessages.h"
#include "game/net/RequestCatalogue.h"
#include "sample/HttpHost.h"
#include "sample/assets/NewPatches.h"
#include "sample/server/Challenge.h"
#include "sample/server/Championship.h"
#include "sample/server/Friends.h"
#include "sample/server/InventoryText.h"
#include "sample/server/Missions.h"
#include "sample/server/News.h"
#include "sample/tables/MasterTables.h"

namespace sample {

using namespace game;

namespace {

constexpr std::string_view apiFolder = "/api/";
constexpr const char* sessionHeader = "X-Oxu-SessionId";

boost::json::value ParseBody(const std::string& body) {
    try {
        return boost::json::parse(body);
    } catch (const std::exception&) {
        throw Refusal(MessageResultCode::INVALID_ARGUMENT, "the body isn't JSON");
    }
}

using Words = std::vector<std::string>;

// The following functions implement commands of SampleWorld::Command. They change the clubs of all players,
// but not the simulated clubs. They return an error message, or an empty string on success.

std::string SimulateAbsence(World& world, const Words& words) {
    if (words.size() != 2) return "away needs a number of days";
    const std::int64_t now = Now();
    for (const auto& club : world.Clubs()) {
        if (club->devices.empty()) continue;
        club->user = Clone(*club->user);
        club->stamina_time = now - static_cast<std::int64_t>(std::atof(words[1].c_str()) * secondsPerDay);
        club->user->last_login_dt = FormatDate(club->stamina_time);
        for (const auto& mission : club->daily_missions) mission->mission_dt = "";
        club->purchases_since = Empty;
    }
    return "";
}

std::string SetOwnedCount(World& world, const Words& words) {
    if (words.size() != 3)
        return "have needs an item id, \"vitality\", \"level\", \"places\" or \"extensions\", and a count";
    const int count = std::atoi(words[2].c_str()), item = std::atoi(words[1].c_str());
    for (const auto& club : world.Clubs()) {
        if (club->devices.empty()) continue;
        if (words[1] == "vitality")
            club->AddVitality(count - club->point->vitality);
        else if (words[1] == "level")
            club->SetLevel(count);
        else if (words[1] == "places")
            club->user->max_footballer_count = count;
        else if (words[1] == "extensions")
            club->user->add_inventory_count = count;
        else if (int difference = count - club->OwnedCount(item); difference < 0)
            club->Pay(item, -difference);
        else
            club->AddItem(item, difference);
    }
    return "";
}

std::string SendPresent(World& world, const Words& words) {
    const bool isFootballer = words.size() > 1 && words[1] == "footballer";
    if (words.size() < 4 || (!isFootballer && words[1] != "item"))
        return "present needs item or footballer, an id, a count, and optionally a number of seconds";
    const std::int64_t now = Now();
    for (const auto& club : world.Clubs()) {
        if (club->devices.empty()) continue;
        auto present = club->AddPresent(isFootballer ? ObjectType::Footballer : ObjectType::Item,
                                        std::atoi(words[2].c_str()), std::atoi(words[3].c_str()),
                                        "PRESENT_REASON_EVENT", now);
        if (words.size() < 5) continue;
        present->expire_date_state = UserPresent::ExpireDateState::Expire;
        present->expire_dt = FormatDate(now + std::atoi(words[4].c_str()));
    }
    return "";
}

std::string SendFromOtherDevice(World& world, const RequestRouter& requests, const Words& words) {
    const RequestRouter::Handler* handler = words.size() == 3 ? requests.Find(words[1]) : nullptr;
    if (!handler) return "elsewhere needs a request path, and a body without spaces";
    const List<Club> clubs = world.Clubs();
    try {
        for (const auto& club : clubs) {
            Caller caller{world, club, "", Now()};
            if (!club->devices.empty()) handler->handle(caller, ParseBody(words[2]));
        }
    } catch (const Refusal& refusal) {
        return "refused with result code " + std::to_string(static_cast<int>(refusal.code));
    }
    return "";
}

}  // namespace

GameServer::GameServer(Settings settings)
    : settings(std::move(settings)),
      host(std::make_unique<HttpHost>([this](httplib::Server& server) {
          server.Post(".*", [this](const auto& request, auto& response) { Handle(request, response); });
          server.Get("/webview/news.html",
                     [this](const auto& request, auto& response) { SendPage(request, response); });
      })),
      world(this->settings.saveFile) {
    AddStartRequests();
    AddAccountRequests(requests);
    AddClubRequests(requests);
    AddFootballerRequests(requests);
    AddTeamRequests(requests);
    AddItemRequests(requests);
    AddShopRequests(requests);
    AddFriendRequests(requests);
    AddRecruitRequests(requests);
    AddMatchRequests(requests);
    AddChampionshipRequests(requests);
    world.sampleChangeId = this->settings.changeId;
    world.sampleChangePassword = this->settings.changePassword;
}

GameServer::~GameServer() { Stop(); }
void GameServer::Start() { host->Start(); }
void GameServer::Stop() { host->Stop(); }
std::string GameServer::Address() const { return host->Address(); }

// Registers the handlers for the requests that the client sends before the login.
void GameServer::AddStartRequests() {
    requests.On<MessageGetServerInfo>(
        [this](Caller&, const MessageGetServerInfo::MessageSendData&) {
            MessageGetServerInfo::MessageReceiveData reply;
            reply.release_version = BuildDefine::RevisionNumber;
            reply.hostname = isUpdateNeeded ? "" : Address();
            reply.assetbundle_hostname = assetHost;
            reply.store_url = "https://store.example.com/club";
            return reply;
        },
        RequestRouter::Session::NotNeeded);
    requests.On<MessageGetMasterVersion>(
        [](Caller& caller, const MessageGetMasterVersion::MessageSendData& request) {
            MessageGetMasterVersion::MessageReceiveData reply;
            reply.version_list = Empty;
            std::uint32_t total = 0;
            for (const World::Table& table : caller.world.MasterTables()) {
                total += static_cast<std::uint32_t>(table.version);
                auto entry = std::make_shared<MessageGetMasterVersion::VersionObjcet>();
                entry->name = table.name;
                entry->version = table.version;
                if (request.detail_flag) reply.version_list.push_back(entry);
            }
            reply.version_total = static_cast<int>(total >> 1);
            return reply;
        },
        RequestRouter::Session::NotNeeded);
}

void GameServer::Handle(const httplib::Request& request, httplib::Response& response) {
    std::string path = request.path.starts_with(apiFolder) ? request.path.substr(apiFolder.size()) : "";
    FaultInjector::Fault fault = faultInjector.Take(path);
    if (fault.delay > 0) std::this_thread::sleep_for(std::chrono::duration<double>(fault.delay));
    if (fault.isError)
        response.status = 500;
    else if (!fault.isDropped)
        Respond(path, request, response, fault);
    Record(request, response.get_header_value("Content-Type") == "application/octet-stream"
                        ? "(" + std::to_string(response.body.size()) + " bytes)"
                        : response.body);
    if (fault.isDropped || fault.isReplyLost) {
        // Simulate a lost connection: send the headers, then close the connection without sending the body.
        response = httplib::Response();
        response.set_content_provider(1, "application/json", [](auto, auto, auto&) { return false; });
    }
}

void GameServer::Respond(const std::string& path, const httplib::Request& request,
                         httplib::Response& response, const FaultInjector::Fault& fault) {
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());
    bool isMasterData = path == "app/get_master_data";
    if (!isMasterData && !requests.Find(path)) {
        response.status = 404;
        return;
    }
    response.set_header("HTTP_X_OXU_MASTERDATAVERSIONHASH", world.MasterHash());
    if (isMasterData && !fault.code && !isInMaintenance && HasValidHash(request)) {
        SendMasterData(request, response);
        return;
    }
    boost::json::object reply = MakeReply(path, request, fault);
    // Every successful request that can change the world is saved. Read-only and refused requests set
    // `isDirty` if they have made a change that must be saved.
    const bool hasUnsavedChanges = std::exchange(world.isDirty, false);
    if ((hasUnsavedChanges || (reply["result_code"] == 0 && !IsReadOnly(path))) && !world.Save()) {
        response.status = 507;  // Insufficient Storage
        return;
    }
    response.set_content(boost::json::serialize(reply), "application/json");
}

boost::json::object GameServer::MakeReply(const std::string& path, const httplib::Request& request,
                                          const FaultInjector::Fault& fault) {
    Caller caller{world, world.FindBySession(request.get_header_value(sessionHeader)), "", Now()};
    boost::json::object reply;
    auto code = fault.code.value_or(MessageResultCode::Success);
    try {
        if (code != MessageResultCode::Success) throw Refusal(code);
        const RequestRouter::Handler* handler = requests.Find(path);
        if (!handler) throw Refusal(MessageResultCode::INVALID_ARGUMENT);
        Check(path, request, *handler, caller);
        if (caller.club && handler->session == RequestRouter::Session::Needed) {
            // All matches that have kicked off are simulated first, so the request can't affect them.
            AdvanceSeasons(world, *caller.club, caller.now);
            caller.club->RecoverVitality(caller.now);
            CountLogin(*caller.club, caller.now);
        }
        reply = handler->handle(caller, ParseBody(request.body));
    } catch (const Refusal& refusal) {
        code = refusal.code;
        reply.clear();
        if (*refusal.what()) reply["error_message"] = refusal.what();
    }
    reply["time"] = FormatDate(caller.now);
    reply["result_code"] = static_cast<int>(code);
    return reply;
}

void GameServer::Check(const std::string& path, const httplib::Request& request,
                       const RequestRouter::Handler& handler, const Caller& caller) const {
    if (isInMaintenance) throw Refusal(MessageResultCode::MAINTENANCE_ALL);
    if (!HasValidHash(request)) throw Refusal(MessageResultCode::INVALID_ARGUMENT, "wrong request hash");
    if (!path.starts_with("app/")) {
        if (banLevel == 3) throw Refusal(MessageResultCode::USER_BAN_ACCOUNT_PAUSE);
        if (banLevel == 4) throw Refusal(MessageResultCode::USER_BAN_ACCOUNT_SUSPENSION);
        std::string clientHash = request.get_header_value("X-Oxu-MASTERDATAVERSIONHASH");
        if (!clientHash.empty() && clientHash != world.MasterHash())
            throw Refusal(MessageResultCode::MASTER_VERSION_ERROR);
    }
    if (handler.session == RequestRouter::Session::Needed && !caller.club)
        throw Refusal(MessageResultCode::SESSION_ERROR);
}

bool GameServer::HasValidHash(const httplib::Request& request) const {
    std::string text = request.target + " " + request.body;
    if (request.has_header(sessionHeader)) text += " " + request.get_header_value(sessionHeader);
    text += " " + settings.requestKey;
    return request.get_header_value("X-Oxu-RequestHash") ==
           Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

// Replies with the news page, which needs no session. With a valid session, the page also contains links to
// screens of the game.
void GameServer::SendPage(const httplib::Request& request, httplib::Response& response) {
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());
    std::string session = request.get_param_value("session_id"),
                language = request.get_param_value("lang_id");
    NewsPage newsRequest{std::atoi(language.c_str()), assetHost + "/Webview", "",
                         world.FindBySession(session) != nullptr, request.get_param_value("item")};
    newsRequest.query = "&lang_id=" + std::to_string(newsRequest.languageId);
    if (newsRequest.isLoggedIn) newsRequest.query += "&session_id=" + session;
    std::string page = MakeNewsPage(world, newsRequest, Now());
    response.status = page.empty() ? 404 : 200;
    response.set_content(page, "text/html; charset=utf-8");
}

// Replies with the master table that the request names, or with a ZIP archive of all tables if it names none.
// The body of the reply is binary, not JSON.
void GameServer::SendMasterData(const httplib::Request& request, httplib::Response& response) {
    std::string name;
    if (auto body = ParseBody(request.body); body.is_object())
        if (const auto* value = body.get_object().if_contains("name"); value && value->is_string())
            name = value->get_string();
    const std::string assetTable = "m_assetbundle_version_android";
    auto bytes = name.empty()         ? MasterTables::Archive(assetTable, world.AssetTable())
                 : name == assetTable ? world.AssetTable()
                                      : MasterTables::Copy(name);
    if (bytes.empty()) response.status = 404;
    response.set_content(reinterpret_cast<const char*>(bytes.data()), bytes.size(),
                         "application/octet-stream");
}

std::string GameServer::Command(const std::vector<std::string>& words) {
    const std::string& word = words[0];
    bool isOn = words.size() < 2 || words[1] != "off";
    if (word == "answer" || word == "fail" || word == "drop" || word == "lose" || word == "delay")
        return faultInjector.Add(words);
    if (word == "stop" || word == "start") {
        word == "stop" ? Stop() : Start();
        return "";
    }
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());
    if (word == "clear") {
        faultInjector.Clear();
        isInMaintenance = isUpdateNeeded = false;
        banLevel = world.warningLevel = 0;
    } else if (word == "know") {
        world.givesSampleClubs = true;
    } else if (word == "forget") {
        world.UnlinkDevices();
    } else if (word == "logout") {
        world.EndSessions();
    } else if (word == "raise") {
        if (words.size() != 2 || !world.AddTableVersion(words[1]))
            return "raise needs the name of a master table";
    } else if (word == "season") {
        return BeginSeason(words);
    } else if (word == "challenge") {
        if (words.size() != 2 || words[1] != "won") return "challenge needs \"won\"";
        for (const auto& club : world.Clubs())
            if (!club->devices.empty()) FinishOrdinaryStages(*club);
    } else if (word == "seed") {
        if (words.size() != 2) return "seed needs a number";
        world.Generator().seed(static_cast<unsigned>(std::atoi(words[1].c_str())));
    } else if (word == "friends") {
        SimulateFriends(world, Now(), true);
    } else if (word == "away") {
        return SimulateAbsence(world, words);
    } else if (word == "have") {
        return SetOwnedCount(world, words);
    } else if (word == "elsewhere") {
        return SendFromOtherDevice(world, requests, words);
    } else if (word == "present") {
        return SendPresent(world, words);
    } else if (word == "sale") {
        if (words.size() != 2) return "sale needs a number of seconds";
        world.dailyOffersEnd = Now() + std::atoi(words[1].c_str());
    } else if (word == "recruit") {
        if (words.size() < 2) return "recruit needs ids of footballers or items, or end SECONDS, or none";
        if (words[1] == "end")
            world.recruitCampaignsEnd = Now() + (words.size() > 2 ? std::atoi(words[2].c_str()) : 0);
        else if (words[1] == "none")
            world.hidesRecruitCampaigns = true;
        else
            for (std::size_t i = 1; i < words.size(); i++)
                world.nextDraws.push_back(std::atoi(words[i].c_str()));
    } else if (word == "match") {
        return MatchOverrides::Read(words, world.nextMatch);
    } else if (word == "maintenance") {
        isInMaintenance = isOn;
    } else if (word == "update") {
        isUpdateNeeded = isOn;
    } else if (word == "ban") {
        if (words.size() != 2 || words[1].size() != 1 || words[1] < "0" || words[1] > "4")
            return "ban needs a level from 0 to 4";
        banLevel = words[1][0] - '0';
        world.warningLevel = banLevel < 3 ? banLevel : 0;
    } else {
        return "unknown command \"" + word + "\"; try help";
    }
    return "";
}

std::string GameServer::BeginSeason(const std::vector<std::string>& words) {
    const std::int64_t now = Now();
    const int step = words.size() > 1 ? std::atoi(words[1].c_str()) : 0;
    if (words.size() == 2 && words[1] == "next") {
        world.season = {};
        world.BeginNextSeason(now);
        return "";
    }
    if (words.size() == 2 && words[1] == "leave") {
        for (const auto& club : world.Clubs())
            if (!club->devices.empty()) {
                club->campaigns = Empty;
                club->division_rank = 0;
            }
        return "";
    }
    if (words.size() == 2 && words[1] == "none") {
        world.season = {.hidesSeasons = true};
        return "";
    }
    if (!ChampionshipSequenceDatabase::TryGet(step)) return "season needs a step of m_championship_sequence";
    double minutes = 0;
    world.season = {};
    for (std::size_t i = 2; i < words.size(); i++) {
        if (words[i] == "start" || words[i] == "progress") {
            world.season.step = step;
            world.season.state = words[i] == "progress";
        } else if (words[i] == "forfeit")
            world.season.isForfeited = true;
        else if (words[i] == "byes")
            world.season.isCupSmall = true;
        else if (minutes = std::atof(words[i].c_str()); minutes <= 0)
            return "unknown option \"" + words[i] + "\" of season";
    }
    world.BeginStep(step, now, minutes);
    return "";
}

bool GameServer::TakeRequest(const std::string& path) {
    std::lock_guard lock(recordMutex);
    if (std::ranges::find(newPaths, path) == newPaths.end()) return false;
    newPaths.clear();
    return true;
}

std::string GameServer::TakeRequests() {
    std::lock_guard lock(recordMutex);
    std::string paths;
    for (const std::string& path : newPaths) paths += (paths.empty() ? "" : " ") + path;
    newPaths.clear();
    return paths;
}

int GameServer::CountRequests() {
    std::lock_guard lock(recordMutex);
    return requestCount;
}

std::string GameServer::InventoryOf(int userId) {
    std::lock_guard lock(mutex);
    const auto club = world.Find(userId);
    return club ? InventoryText(*club->point, club->items, club->footballers) : "no club";
}

void GameServer::RecordTo(const std::string& file) {
    std::lock_guard lock(recordMutex);
    recordFile = std::ofstream(file);
}

void GameServer::Record(const httplib::Request& request, const std::string& reply) {
    std::lock_guard lock(recordMutex);
    ++requestCount;
    if (request.path.starts_with(apiFolder)) newPaths.push_back(request.path.substr(apiFolder.size()));
    if (!recordFile.is_open()) return;
    boost::json::object headers;
    for (const auto& [name, value] : request.headers) headers[name] = value;
    recordFile << boost::json::serialize(boost::json::object{{"address", request.target},
                                                             {"headers", headers},
                                                             {"body", request.body},
                                                             {"reply", reply}})
               << std::endl;
}

}  // namespace sample
