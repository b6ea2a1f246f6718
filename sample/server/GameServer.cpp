/*
 * Runs the game's server: HttpHost passes POST requests to Handle, which takes a simulated fault,
 * lets Respond produce the reply and records both. Respond sends master data directly, and all
 * else through MakeReply, CallHandler and the handlers in `requests`, then saves the world if it
 * may have changed. Command changes the same world from outside the game, for instance to skip
 * time, give items or cause failures. `mutex` guards the world and the switches that requests
 * read, `recordMutex` the record of requests.
 */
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
constexpr const char* binaryContent = "application/octet-stream";

// Levels of the command "ban". Lower levels only show a warning at login.
constexpr int suspendedLevel = 3, closedLevel = 4;

// Returns the path of an API request, such as "user/login", or an empty string for any other request.
std::string ApiPathOf(const httplib::Request& request) {
    return request.path.starts_with(apiFolder) ? request.path.substr(apiFolder.size()) : "";
}

bool IsMatchStart(std::string_view path) { return path == "match/start_challenge_match"; }

// Returns true for requests that the client sends on each visit to a screen, usually without any new reward.
// Their handlers set `isDirty` if there is one.
bool IsRewardCheck(std::string_view path) {
    return path == "championship/receive_result_reward" || path == "championship/receive_match_reward";
}

// Turns a parse error into a Refusal, so that a handler call ends with a result code for the
// client. An empty body isn't JSON either, so requests without parameters still need one such as
// {}.
boost::json::value ParseBody(const std::string& body) {
    try {
        return boost::json::parse(body);
    } catch (const std::exception&) {
        throw Refusal(MessageResultCode::INVALID_ARGUMENT, "the body isn't JSON");
    }
}

// Returns the name of the master table that a request asks for, or an empty string if it asks for all tables.
std::string RequestedTable(const httplib::Request& request) {
    const boost::json::value body = ParseBody(request.body);
    // Anything but an object with a string as `name` asks for all tables, so [] and {"name": 5}
    // both give the archive.
    if (!body.is_object()) return "";
    const boost::json::value* name = body.get_object().if_contains("name");
    return name && name->is_string() ? std::string(name->get_string()) : "";
}

// Simulates a lost connection: the client gets the headers, then the connection is closed without the body.
void DropConnection(httplib::Response& response) {
    response = httplib::Response();
    // The announced length is 1 byte, but the provider returns false before it writes anything,
    // which makes the HTTP library close the connection.
    response.set_content_provider(1, "application/json", [](auto, auto, auto&) { return false; });
}

MessageGetMasterVersion::MessageReceiveData GetMasterVersions(
    Caller& caller, const MessageGetMasterVersion::MessageSendData& request) {
    MessageGetMasterVersion::MessageReceiveData reply;
    reply.version_list = Empty;
    // Unsigned, because the sum can exceed the range of int and then wraps in a defined way. The
    // shift below clears the top bit, so the cast can't give a negative number.
    std::uint32_t total = 0;
    for (const MasterTables::Table& table : caller.world.TableVersions()) {
        total += static_cast<std::uint32_t>(table.version);
        if (!request.detail_flag) continue;
        auto entry = std::make_shared<MessageGetMasterVersion::VersionObjcet>();
        entry->name = table.name;
        entry->version = table.version;
        reply.version_list.push_back(entry);
    }
    reply.version_total = static_cast<int>(total >> 1);  // always positive
    return reply;
}

using Words = std::vector<std::string>;

// The clubs that have a player. All others are simulated.
List<Club> PlayerClubs(const World& world) {
    // The list is a copy, but its pointers lead to the clubs of the world, so commands that change
    // these clubs change the world.
    List<Club> clubs = world.Clubs();
    std::erase_if(clubs, [](const auto& club) { return !club->HasPlayer(); });
    return clubs;
}

// The following functions implement commands of SampleWorld::Command. They change the clubs of all players,
// but not the simulated clubs. They return an error message, or an empty string on success.

std::string SimulateAbsence(World& world, const Words& words) {
    if (words.size() != 2) return "away needs a number of days";

    const double days = std::atof(words[1].c_str());
    const std::int64_t lastActivity = Now() - static_cast<std::int64_t>(days * secondsPerDay);
    for (const auto& club : PlayerClubs(world)) {
        club->stamina_time = lastActivity;
        // Replaces the user by a changed copy, so whoever still holds the old object doesn't see
        // its date change.
        club->user = Clone(*club->user);
        club->user->last_login_dt = FormatDate(lastActivity);
        for (const auto& mission : club->daily_missions) mission->mission_dt = "";
        club->purchases_since = Empty;
    }
    return "";
}

// Works out the difference and books it through the club's own methods: going from 5 to 2 pays 3,
// going from 5 to 8 adds 3.
void SetItemCount(Club& club, int itemId, int count) {
    const int difference = count - club.OwnedCount(itemId);
    if (difference < 0)
        club.Pay(itemId, -difference);
    else
        club.AddItem(itemId, difference);
}

std::string SetOwnedCount(World& world, const Words& words) {
    if (words.size() != 3)
        return "have needs an item id, \"vitality\", \"level\", \"places\" or \"extensions\", and a count";

    const std::string& name = words[1];
    const int count = std::atoi(words[2].c_str());
    for (const auto& club : PlayerClubs(world)) {
        // AddVitality takes a change, so the current value is subtracted: going from 30 to 50
        // passes 20. The other names take the count as it is.
        if (name == "vitality")
            club->AddVitality(count - club->point->vitality);
        else if (name == "level")
            club->SetLevel(count);
        else if (name == "places")
            club->user->max_footballer_count = count;
        else if (name == "extensions")
            club->user->add_inventory_count = count;
        else
            SetItemCount(*club, std::atoi(name.c_str()), count);
    }
    return "";
}

std::string SendPresent(World& world, const Words& words) {
    const bool isFootballer = words.size() > 1 && words[1] == "footballer";
    if (words.size() < 4 || (!isFootballer && words[1] != "item"))
        return "present needs item or footballer, an id, a count, and optionally a number of seconds";

    const int type = isFootballer ? ObjectType::Footballer : ObjectType::Item;
    const int id = std::atoi(words[2].c_str()), count = std::atoi(words[3].c_str());
    // The fifth word has two meanings: "present item 7 10 times 3" sends three presents of 10 each
    // and sets no expiry, while "present item 7 10 60" sends one that expires in 60 seconds.
    const bool isRepeated = words.size() > 5 && words[4] == "times";
    const int presentCount = isRepeated ? std::atoi(words[5].c_str()) : 1;
    const bool canExpire = words.size() > 4 && !isRepeated;
    const std::int64_t now = Now();
    for (const auto& club : PlayerClubs(world)) {
        for (int i = 0; i < presentCount; ++i) {
            auto present = club->AddPresent(type, id, count, "PRESENT_REASON_EVENT", now);
            if (!canExpire) continue;
            present->expire_date_state = UserPresent::ExpireDateState::Expire;
            present->expire_dt = FormatDate(now + std::atoi(words[4].c_str()));
        }
    }
    return "";
}

// Calls the handler directly, once for each club with a player, and drops the reply. CallHandler
// isn't involved, so neither its checks nor its season update, vitality recovery and daily login
// come first.
std::string SendFromOtherDevice(World& world, const RequestRouter& requests, const Words& words) {
    const RequestRouter::Handler* handler = words.size() == 3 ? requests.Find(words[1]) : nullptr;
    if (!handler) return "elsewhere needs a request path, and a body without spaces";

    const List<Club> clubs = world.Clubs();  // a copy, because the request can add a club
    try {
        for (const auto& club : clubs) {
            if (!club->HasPlayer()) continue;
            Caller caller{world, club, Now()};
            handler->handle(caller, ParseBody(words[2]));
        }
    } catch (const Refusal& refusal) {
        // The first refusal ends the loop: clubs handled before it keep their changes, and later
        // ones are skipped.
        return "refused with result code " + std::to_string(static_cast<int>(refusal.code));
    }
    return "";
}

std::string WinChallenge(World& world, const Words& words) {
    if (words.size() != 2 || words[1] != "won") return "challenge needs \"won\"";
    for (const auto& club : PlayerClubs(world)) FinishOrdinaryStages(*club);
    return "";
}

std::string ChangeRecruitment(World& world, const Words& words) {
    if (words.size() < 2) return "recruit needs ids of footballers or items, or end SECONDS, or none";

    if (words[1] == "end") {
        const int seconds = words.size() > 2 ? std::atoi(words[2].c_str()) : 0;
        world.recruitCampaignsEnd = Now() + seconds;
    } else if (words[1] == "none") {
        world.hidesRecruitCampaigns = true;
    } else {
        // The ids are appended, so those of an earlier command that are still in the list come
        // first.
        for (std::size_t i = 1; i < words.size(); i++) world.nextDraws.push_back(std::atoi(words[i].c_str()));
    }
    return "";
}

std::string BeginSeasonStep(World& world, const Words& words) {
    const int step = words.size() > 1 ? std::atoi(words[1].c_str()) : 0;
    if (!ChampionshipSequenceDatabase::TryGet(step)) return "season needs a step of m_championship_sequence";

    double minutes = 0;  // until the next step; 0: as scheduled
    // Each call starts from default overrides, so options of an earlier command don't linger.
    world.seasonOverrides = {};
    // Options can come in any order: "season 5 progress byes 10" begins step 5 as in progress,
    // with a small cup and 10 minutes until the next step.
    for (std::size_t i = 2; i < words.size(); i++) {
        const std::string& option = words[i];
        if (option == "start" || option == "progress") {
            const bool isInProgress = option == "progress";
            world.seasonOverrides.step = step;
            world.seasonOverrides.state = isInProgress ? 1 : 0;
        } else if (option == "forfeit") {
            world.seasonOverrides.isForfeited = true;
        } else if (option == "byes") {
            world.seasonOverrides.isCupSmall = true;
        } else {
            // atof gives 0 for text that isn't a number, so a misspelt option ends up in the error
            // below, and so does 0 itself.
            minutes = std::atof(option.c_str());
            if (minutes <= 0) return "unknown option \"" + option + "\" of season";
        }
    }
    world.BeginStep(step, Now(), minutes);
    return "";
}

std::string ChangeSeason(World& world, const Words& words) {
    // An action counts only as the sole argument. With more or fewer words it stays empty, and
    // BeginSeasonStep gets the command, as in "season 5 start".
    const std::string action = words.size() == 2 ? words[1] : "";
    if (action == "next") {
        world.seasonOverrides = {};
        world.BeginNextSeason(Now());
    } else if (action == "fixed") {
        world.hasFixedResults = true;
    } else if (action == "leave") {
        for (const auto& club : PlayerClubs(world)) {
            club->campaigns = Empty;
            club->division_rank = 0;
        }
    } else if (action == "none") {
        world.seasonOverrides = {.hidesSeasons = true};
    } else {
        return BeginSeasonStep(world, words);
    }
    return "";
}

}  // namespace

// The world takes its file from `settings`, not from `serverSettings`, which has already been
// moved from. The lambda for the host keeps `this`, so the server must stay at its address.
GameServer::GameServer(Settings serverSettings)
    : settings(std::move(serverSettings)),
      host(std::make_unique<HttpHost>([this](httplib::Server& server) { AddHttpHandlers(server); })),
      world(settings.saveFile) {
    world.sampleChangeId = settings.changeId;
    world.sampleChangePassword = settings.changePassword;

    // All handlers are registered here, before Start can be called, because Respond answers 404
    // for a path without one.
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
}

// Stops the host first, because its handlers use `this` and must not run while the members are
// destroyed.
GameServer::~GameServer() { Stop(); }
void GameServer::Start() { host->Start(); }
void GameServer::Stop() { host->Stop(); }
std::string GameServer::Address() const { return host->Address(); }

void GameServer::AddHttpHandlers(httplib::Server& server) {
    // The pattern takes each POST path, so unknown ones also reach Handle, to be recorded and
    // answered with 404.
    server.Post(".*", [this](const auto& request, auto& response) { Handle(request, response); });
    server.Get("/webview/news.html",
               [this](const auto& request, auto& response) { SendNewsPage(request, response); });
}

// Registers the handlers for the requests that the client sends before the login.
void GameServer::AddStartRequests() {
    requests.On<MessageGetServerInfo>(
        [this](Caller&, const MessageGetServerInfo::MessageSendData&) {
            MessageGetServerInfo::MessageReceiveData reply;
            reply.release_version = BuildDefine::RevisionNumber;
            reply.hostname = isUpdateNeeded ? "" : Address();  // empty: the client is out of date
            reply.assetbundle_hostname = assetHost;
            reply.store_url = "https://store.example.com/club";
            return reply;
        },
        RequestRouter::Session::NotNeeded);
    requests.On<MessageGetMasterVersion>(GetMasterVersions, RequestRouter::Session::NotNeeded);
}

// Handles an HTTP request, unless a simulated failure prevents it.
void GameServer::Handle(const httplib::Request& request, httplib::Response& response) {
    const std::string path = ApiPathOf(request);
    // The parts of the fault act at different points: an error or a dropped request skips Respond,
    // so the world stays unchanged, while a request with a lost reply is handled as usual and only
    // its answer is withheld.
    const FaultInjector::Fault fault = faultInjector.Take(path);

    if (fault.isError)
        response.status = 500;
    else if (!fault.isDropped)
        Respond(path, request, response, fault);

    // Comes before the delay and the dropped connection, so a request is recorded as soon as it is
    // handled, and with the real reply that DropConnection would erase.
    Record(request, response);
    // Respond has released the mutex by now, so the delay doesn't keep other requests from the
    // world.
    if (fault.delay > 0) std::this_thread::sleep_for(std::chrono::duration<double>(fault.delay));
    if (fault.isDropped || fault.isReplyLost) DropConnection(response);
}

void GameServer::Respond(const std::string& path, const httplib::Request& request,
                         httplib::Response& response, const FaultInjector::Fault& fault) {
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());
    const bool isMasterData = path == "app/get_master_data";
    if (!isMasterData && !requests.Find(path)) {
        response.status = 404;
        return;
    }

    // Master data is the only binary reply. If the request is refused, the reply is JSON, as for all others.
    response.set_header("HTTP_X_OXU_MASTERDATAVERSIONHASH", world.MasterHash());
    if (isMasterData && !fault.code && !isInMaintenance && HasValidHash(request)) {
        SendMasterData(request, response);
        return;
    }
    boost::json::object reply = MakeReply(path, request, fault);

    // Every successful request that can change the world is saved. All others set `isDirty` if they have made
    // a change that must be saved. The start of a match is saved together with its result. Otherwise, the
    // club would lose the vitality that it has paid if the game ended in between.
    const bool hasUnsavedChanges = std::exchange(world.isDirty, false);
    const bool canHaveChangedWorld =
        reply["result_code"] == 0 && !IsReadOnly(path) && !IsMatchStart(path) && !IsRewardCheck(path);
    // If the world can't be saved, the client must not get a success reply, so it receives the
    // bare status.
    if ((hasUnsavedChanges || canHaveChangedWorld) && !world.Save()) {
        response.status = 507;  // Insufficient Storage
        return;
    }
    response.set_content(boost::json::serialize(reply), "application/json");
}

boost::json::object GameServer::MakeReply(const std::string& path, const httplib::Request& request,
                                          const FaultInjector::Fault& fault) {
    // The club is null for an unknown session, which CheckRequest refuses only if the handler
    // needs one. The time is taken once, so the handler and the reply agree on it.
    Caller caller{world, world.FindBySession(request.get_header_value(sessionHeader)), Now()};
    boost::json::object reply;
    auto code = fault.code.value_or(MessageResultCode::Success);
    try {
        // A simulated code is thrown like a real refusal and takes the same path to the client,
        // without calling the handler.
        if (code != MessageResultCode::Success) throw Refusal(code);
        reply = CallHandler(path, request, caller);
    } catch (const Refusal& refusal) {
        code = refusal.code;
        if (*refusal.what()) reply["error_message"] = refusal.what();
    }

    // Set last, because the handler's reply replaces the whole object. Refused requests get both
    // fields as well.
    reply["time"] = FormatDate(caller.now);
    reply["result_code"] = static_cast<int>(code);
    return reply;
}

boost::json::object GameServer::CallHandler(const std::string& path, const httplib::Request& request,
                                            Caller& caller) {
    // The order decides which code a client sees if several apply: maintenance first, then those
    // of CheckRequest from top to bottom.
    if (isInMaintenance) throw Refusal(MessageResultCode::MAINTENANCE_ALL);
    const RequestRouter::Handler* handler = requests.Find(path);
    if (!handler) throw Refusal(MessageResultCode::INVALID_ARGUMENT);  // a refused request for master data
    CheckRequest(path, request, *handler, caller);

    if (caller.club && handler->session == RequestRouter::Session::Needed) {
        // All matches that have kicked off are simulated first, so the request can't affect them.
        AdvanceSeasons(world, *caller.club, caller.now);
        caller.club->RecoverVitality(caller.now);
        AddDailyLogin(*caller.club, caller.now);
    }
    return handler->handle(caller, ParseBody(request.body));
}

// Throws a Refusal if the request must not be handled.
void GameServer::CheckRequest(const std::string& path, const httplib::Request& request,
                              const RequestRouter::Handler& handler, const Caller& caller) const {
    if (!HasValidHash(request)) throw Refusal(MessageResultCode::INVALID_ARGUMENT, "wrong request hash");

    // Requests below "app" are exempt, because the client needs them to update its master tables.
    if (!path.starts_with("app/")) {
        if (banLevel == suspendedLevel) throw Refusal(MessageResultCode::USER_BAN_ACCOUNT_PAUSE);
        if (banLevel == closedLevel) throw Refusal(MessageResultCode::USER_BAN_ACCOUNT_SUSPENSION);
        const std::string clientHash = request.get_header_value("X-Oxu-MASTERDATAVERSIONHASH");
        // A client that sends no hash is let through; one with a different hash gets this error
        // even before a missing session is noticed.
        if (!clientHash.empty() && clientHash != world.MasterHash())
            throw Refusal(MessageResultCode::MASTER_VERSION_ERROR);
    }
    if (handler.session == RequestRouter::Session::Needed && !caller.club)
        throw Refusal(MessageResultCode::SESSION_ERROR);
}

bool GameServer::HasValidHash(const httplib::Request& request) const {
    // The hashed text is the target, the body, the session if sent, and the key, separated by
    // spaces, as in "/api/user/login {} SESSION KEY". Client and server must build it alike to the
    // last character, or the request is refused.
    std::string text = request.target + " " + request.body;
    if (request.has_header(sessionHeader)) text += " " + request.get_header_value(sessionHeader);
    text += " " + settings.requestKey;
    return request.get_header_value("X-Oxu-RequestHash") ==
           Utility::BytesToHexString(EncryptUtility::CalcSha256(AsBytes(text)));
}

// Replies with the news page, which needs no session. With a valid session, the page also contains links to
// screens of the game.
void GameServer::SendNewsPage(const httplib::Request& request, httplib::Response& response) {
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());

    const std::string session = request.get_param_value("session_id");
    NewsRequest newsRequest{.languageId = std::atoi(request.get_param_value("lang_id").c_str()),
                            .webFiles = assetHost + "/Webview",
                            .isLoggedIn = world.FindBySession(session) != nullptr,
                            .itemKey = request.get_param_value("item")};
    // Starts with "&", so it has to follow another parameter. An unknown session isn't passed on.
    newsRequest.query = "&lang_id=" + std::to_string(newsRequest.languageId);
    if (newsRequest.isLoggedIn) newsRequest.query += "&session_id=" + session;

    const std::string page = MakeNewsPage(world, newsRequest, Now());
    response.status = page.empty() ? 404 : 200;
    response.set_content(page, "text/html; charset=utf-8");
}

// Replies with the master table that the request names, or with a ZIP archive of all tables if it names none.
// The body of the reply is binary, not JSON.
void GameServer::SendMasterData(const httplib::Request& request, httplib::Response& response) {
    const std::string name = RequestedTable(request);
    std::vector<std::uint8_t> bytes;
    // The asset table comes from the world, not from MasterTables, both inside the archive and
    // when it is requested by name.
    if (name.empty())
        bytes = MasterTables::ArchiveWith(World::assetTableName, world.AssetTable());
    else if (name == World::assetTableName)
        bytes = world.AssetTable();
    else
        bytes = MasterTables::Read(name);

    if (bytes.empty()) response.status = 404;
    response.set_content(reinterpret_cast<const char*>(bytes.data()), bytes.size(), binaryContent);
}

// Returns an empty string on success and a message otherwise. `words` must not be empty, because
// the first word is read at once.
std::string GameServer::Command(const std::vector<std::string>& words) {
    const std::string& command = words[0];
    if (command == "answer" || command == "fail" || command == "drop" || command == "lose" ||
        command == "delay")
        return faultInjector.Add(words);

    // These commands must not lock the mutex: Stop() waits for the current requests, which need it.
    if (command == "stop") {
        Stop();
        return "";
    }
    if (command == "start") {
        Start();
        return "";
    }

    // From here on, a command waits until the current request is finished, so neither sees the
    // other's half-made changes.
    std::lock_guard lock(mutex);
    MasterTableSet::LookupScope lookupScope(world.Tables());
    if (command == "away") return SimulateAbsence(world, words);
    if (command == "ban") return SetBanLevel(words);
    if (command == "challenge") return WinChallenge(world, words);
    if (command == "elsewhere") return SendFromOtherDevice(world, requests, words);
    if (command == "have") return SetOwnedCount(world, words);
    if (command == "match") return MatchOverrides::Read(words, world.matchOverrides);
    if (command == "present") return SendPresent(world, words);
    if (command == "recruit") return ChangeRecruitment(world, words);
    if (command == "season") return ChangeSeason(world, words);

    // Only a second word "off" switches off; a bare "maintenance" or any other word switches on.
    const bool isOn = words.size() < 2 || words[1] != "off";
    // Ends the simulated failures, the maintenance, the pending update and the ban. Overrides kept
    // in the world, such as those of seasons and matches, stay.
    if (command == "clear") {
        faultInjector.Clear();
        isInMaintenance = isUpdateNeeded = false;
        banLevel = world.warningLevel = 0;
    } else if (command == "forget") {
        world.UnlinkDevices();
    } else if (command == "friends") {
        constexpr bool isImmediate = true;
        SimulateFriends(world, Now(), isImmediate);
    } else if (command == "know") {
        world.givesSampleClubs = true;
    } else if (command == "logout") {
        world.EndSessions();
    } else if (command == "maintenance") {
        isInMaintenance = isOn;
    } else if (command == "raise") {
        if (words.size() != 2 || !world.AddTableVersion(words[1]))
            return "raise needs the name of a master table";
    } else if (command == "sale") {
        if (words.size() != 2) return "sale needs a number of seconds";
        world.dailyOffersEnd = Now() + std::atoi(words[1].c_str());
    } else if (command == "seed") {
        if (words.size() != 2) return "seed needs a number";
        world.Generator().seed(static_cast<unsigned>(std::atoi(words[1].c_str())));
    } else if (command == "update") {
        isUpdateNeeded = isOn;
    } else {
        return "unknown command \"" + command + "\"; try help";
    }
    return "";
}

std::string GameServer::SetBanLevel(const std::vector<std::string>& words) {
    // The word must be a single character, so comparing it as text is the same as comparing
    // digits, and stoi below can't fail.
    if (words.size() != 2 || words[1].size() != 1 || words[1] < "0" || words[1] > "4")
        return "ban needs a level from 0 to 4";
    banLevel = std::stoi(words[1]);
    // Level 2 becomes the warning level of the world, while 3 and 4 leave it at 0, because
    // CheckRequest already refuses requests at those levels.
    world.warningLevel = banLevel < suspendedLevel ? banLevel : 0;
    return "";
}

// A match clears the whole list, not just this path, so the next call reports only requests
// recorded later. Without a match, the list stays.
bool GameServer::ClearRequestsIfReceived(const std::string& path) {
    std::lock_guard lock(recordMutex);
    if (std::ranges::find(newPaths, path) == newPaths.end()) return false;
    newPaths.clear();
    return true;
}

// Joins the paths in the order of their recording, separated by spaces, and empties the list, so
// each is returned once.
std::string GameServer::TakeRequests() {
    std::lock_guard lock(recordMutex);
    std::string paths;
    for (const std::string& path : newPaths) paths += (paths.empty() ? "" : " ") + path;
    newPaths.clear();
    return paths;
}

// Counts what Handle has recorded, including paths outside the API. Taking or clearing the paths
// doesn't reset it.
int GameServer::CountRequests() {
    std::lock_guard lock(recordMutex);
    return requestCount;
}

std::string GameServer::InventoryOf(int userId) {
    std::lock_guard lock(mutex);
    const auto club = world.Find(userId);
    if (!club) return "no club";
    return InventoryText(*club->user, *club->point, club->items, club->footballers, club->teams);
}

void GameServer::RecordTo(const std::string& file) {
    std::lock_guard lock(recordMutex);
    // Closes a file that was open before and replaces the content of the new one. If it can't be
    // opened, Record writes nothing.
    recordFile = std::ofstream(file);
}

// Uses its own mutex instead of the world's, so the record can be queried while another request is
// being handled.
void GameServer::Record(const httplib::Request& request, const httplib::Response& response) {
    std::lock_guard lock(recordMutex);
    ++requestCount;
    if (request.path.starts_with(apiFolder)) newPaths.push_back(ApiPathOf(request));
    if (!recordFile.is_open()) return;

    boost::json::object headers;
    for (const auto& [name, value] : request.headers) headers[name] = value;
    // Raw bytes don't belong in a JSON string, so only their number is written.
    const bool isBinary = response.get_header_value("Content-Type") == binaryContent;
    const std::string reply =
        isBinary ? "(" + std::to_string(response.body.size()) + " bytes)" : response.body;
    const boost::json::object entry = {
        {"address", request.target}, {"headers", headers}, {"body", request.body}, {"reply", reply}};
    // Writes one object per line; std::endl flushes it, so the line isn't left in the stream's
    // buffer if the process ends abruptly.
    recordFile << boost::json::serialize(entry) << std::endl;
}

}  // namespace sample
