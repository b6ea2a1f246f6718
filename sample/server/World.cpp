#include "sample/server/World.h"

#include <algorithm>
#include <boost/json.hpp>
#include <filesystem>
#include <iostream>

#include "engine/storage/File.h"
#include "game/core/EncryptUtility.h"
#include "game/core/GameDefinition.h"
#include "game/core/Signature.h"
#include "game/core/Utility.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPresetDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/frame/MasterDataDeserializer.h"
#include "game/masterdata/frame/MasterTableSet.h"
#include "game/net/JsonUtility.h"
#include "game/net/RecordType.h"
#include "sample/server/Challenge.h"
#include "sample/server/Missions.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/tables/MasterTables.h"

namespace sample {

using namespace game;

namespace {

constexpr const char* assetTable = "m_assetbundle_version_android";

std::unique_ptr<MasterTableSet> ReadTables() {
    DatabaseManager::TableCopies copies;
    for (const auto& table : MasterTables::All()) {
        std::string name = table.name + "Server";
        copies[name] = MasterDataDeserializer::DeserializeMasterData(name, MasterTables::Copy(table.name));
    }
    return std::make_unique<MasterTableSet>(std::move(copies));
}

// A preset squad: card ids of the outfield players, the goalkeeper and the substitutes, and grid cells of the
// outfield players.
struct Squad {
    std::vector<int> cards, cells;
};

Squad PresetSquad(int type) {
    Squad squad;
    for (const auto& row : FootballerPresetDatabase::GetAll()) {
        if (row.PresetType != type) continue;
        squad.cards.push_back(row.FootballerId);
        if (squad.cells.size() < 10) squad.cells.push_back(row.Position);
    }
    return squad;
}

template <class LevelOf>
void SetSquad(Club& club, const Squad& squad, LevelOf levelOf) {
    std::vector<int> ids;
    for (int card : squad.cards) {
        auto footballer = club.AddFootballer(card, levelOf(FootballerDatabase::Get(card)));
        footballer->new_flag = 0;
        ids.push_back(footballer->id);
    }
    club.AddTeams(ids, squad.cells);
}

// Adds footballers like those that a player collects within a few weeks. They differ in level, date of
// joining and stamina. They include two goalkeepers, a second card of a squad member, and a footballer who is
// on the transfer list.
void AddReserves(Club& club, int count, std::int64_t now) {
    const auto cards = FootballerDatabase::GetAll();
    auto owns = [&](int card) {
        return std::ranges::any_of(club.footballers, [&](const auto& f) { return f->footballer_id == card; });
    };
    int keepers = 0;
    for (std::size_t i = 0; i < cards.size() && count > 0; i = i + 2 < cards.size() || i % 2 ? i + 2 : 1) {
        if (owns(cards[i].Id)) continue;
        const bool isKeeper =
            FootballerDatabaseExtension::GetBasePosition(cards[i]) == FootballerPositionType::Gk;
        if (isKeeper && ++keepers > 2) continue;
        auto footballer = club.AddFootballer(cards[i].Id, 1 + count * 7 % 24);
        footballer->get_dt = FormatDate(now - count * 52000);
        footballer->new_flag = count < 4;
        footballer->stamina = footballer->max_stamina.value_or(100) * (100 - count * 11 % 90) / 100;
        if (count % 9 == 0) footballer->lock_flag = UserFootballer::LockFlag::On;
        if (count == 5) footballer->trade_stat = UserFootballer::TradeFlag::Trading;
        --count;
    }
}

// Adds footballers for the training screens: four more cards of a winger in the squad, one of them with
// higher abilities. Also changes four of the reserves: one has reached his level cap, one has completed all
// limit breaks, one has unspent bonus points, and one wears boots that are used up when he takes them off.
void AddTrainees(Club& club, std::int64_t now) {
    for (int card : {10091, 10091, 10091, 10092}) {
        auto spare = club.AddFootballer(card);
        spare->get_dt = FormatDate(now - 30 * secondsPerDay);
        spare->new_flag = 0;
    }
    std::vector<std::shared_ptr<UserFootballer>> reserves;
    for (std::size_t i = UserTeam::SlotCount; reserves.size() < 4; ++i)
        if (const auto& footballer = club.footballers[i];
            footballer->GetBasePosition() != FootballerPositionType::Gk)
            reserves.push_back(footballer);
    using Rarities = FootballerRarityDatabase;
    auto rarityOf = [](const UserFootballer& footballer) {
        return footballer.GetFootballerMaster().RarityId;
    };
    UserFootballer &capped = *reserves[0], &complete = *reserves[1];
    AddExperience(capped, 1000000);  // enough to reach the level cap
    complete.limit_break_num = GameDefinition::Specification::LimitBreakMaxCount;
    complete.star_num = Rarities::GetMaxPts(rarityOf(complete));
    reserves[2]->bonus_point = 4200;
    reserves[3]->equipment_id = 7023;
}

}  // namespace

World::World(std::string saveFile)
    : saveFile(std::move(saveFile)), tables(ReadTables()), random(std::random_device()()) {
    MasterTableSet::LookupScope lookupScope(*tables);
    Open();
    if (!state.social_account.empty()) return;
    if (state.store_key.empty()) state.store_key = Signature::NewKey();
    state.social_account = RandomText(20);
    // In worlds saved by older versions, clubs are linked to a hard-coded social account. Replace it with the
    // random account.
    for (const auto& club : state.clubs)
        if (!club->facebook_account.empty()) club->facebook_account = state.social_account;
    Save();
}

void World::Open() {
    const bool isNew = !LoadSavedState();
    // A new world starts in its second season, which began four days ago.
    if (isNew) state.season_start = StartOfDay(Now()) - SeasonCalendar::length - 4 * secondsPerDay;
    AddSimulatedClubs(Now());
    ReleaseNewBundles(isNew);
}

World::~World() = default;

bool World::IsNew() const {
    return std::ranges::all_of(state.clubs, [](const auto& club) { return club->devices.empty(); });
}

// Loads the saved world. Returns false if there is none. If the file is unreadable, it is renamed so that it
// isn't overwritten, and a new world starts.
bool World::LoadSavedState() {
    if (saveFile.empty() || !std::filesystem::exists(saveFile)) return false;
    try {
        const auto saved = engine::ReadFile(saveFile).value();
        const auto json = boost::json::parse(engine::AsText(saved));
        // Accepts files that lack some keys, because older versions saved fewer fields. A file with neither
        // clubs nor the start of a season is invalid.
        if (JsonUtility::JsonToObject(json, state, true) && (state.season_start || !state.clubs.empty()))
            return true;
    } catch (const std::exception&) {
    }
    state = WorldState();
    std::cerr << "The sample world in " << saveFile << " can't be read: it is now "
              << engine::RenameDamagedFile(saveFile) << ", and a new one begins." << std::endl;
    return false;
}

// Releases the asset bundles that have changed since the world was last loaded. They need a new patch,
// because clients download each patch only once.
void World::ReleaseNewBundles(bool isNew) {
    auto table = sample::MasterTables::Copy(assetTable);
    if (isNew) {
        ReleaseBundles(state.releases, table, 0);
    } else if (ReleaseBundles(state.releases, table, AddedVersionCount(assetTable) + 1)) {
        AddTableVersion(assetTable);
        Save();
    }
}

std::vector<std::uint8_t> World::AssetTable() const {
    return WithNewPatches(sample::MasterTables::Copy(assetTable), state.releases,
                          AddedVersionCount(assetTable));
}

bool World::Save() {
    if (saveFile.empty()) return true;
    WorldState savedState = state;
    std::erase_if(savedState.clubs, [](const auto& club) { return SimulatedClubs::Contains(club->Id()); });
    try {
        engine::WriteFile(saveFile, AsBytes(boost::json::serialize(JsonUtility::ToJson(savedState))),
                          engine::FileAccess::OwnerOnly);
        return true;
    } catch (const std::exception& error) {
        std::cerr << "The sample world can't be saved: " << error.what() << std::endl;
        return false;
    }
}

std::shared_ptr<Club> World::FindByDevice(std::string_view device) const {
    for (const auto& club : state.clubs)
        if (std::find(club->devices.begin(), club->devices.end(), device) != club->devices.end()) return club;
    return nullptr;
}

std::shared_ptr<Club> World::FindByFacebook(std::string_view account) const {
    if (account.empty()) return nullptr;
    for (const auto& club : state.clubs)
        if (club->facebook_account == account) return club;
    return nullptr;
}

std::shared_ptr<Club> World::FindBySession(std::string_view session) const {
    auto found = sessions.find(session);
    return found == sessions.end() ? nullptr : Find(found->second);
}

std::shared_ptr<Club> World::Find(int userId) const {
    auto found = std::ranges::find_if(state.clubs, [&](const auto& club) { return club->Id() == userId; });
    if (found == state.clubs.end()) return nullptr;
    if (SimulatedClubs::Contains(userId) && (*found)->footballers.empty())
        SimulatedClubs::SignFootballers(**found);
    return *found;
}

std::shared_ptr<Club> World::AddClub(const std::string& name, int emblem, int uniform, std::int64_t now) {
    auto club = Club::Create(state.next_user_id++, RandomText(9), name, emblem, uniform, now);
    state.clubs.push_back(club);
    return club;
}

std::shared_ptr<Club> World::Register(std::string_view device, const std::string& name, int emblem,
                                      int uniform, std::int64_t now) {
    // Moves the championship to the start of a season, so the first player doesn't miss any matches.
    if (IsNew()) state.season_start = StartOfDay(now - secondsPerDay / 2) - SeasonCalendar::length;
    auto club = AddClub(name, emblem, uniform, now);
    SetSquad(*club, PresetSquad(1), [](const auto&) { return 1; });
    club->AddItem(ItemId::Coins, 300);
    club->AddItem(ItemId::Cash, 10000);
    club->AddItem(ItemId::Drink, 5);
    club->AddItem(ItemId::Ticket, 1);
    club->AddPresent(ObjectType::Item, 9001, 2, "PRESENT_REASON_WELCOME", now);
    LinkDevice(*club, device);
    return club;
}

std::shared_ptr<Club> World::AddSampleClub(std::string_view device, std::int64_t now) {
    auto club = AddClub("Velmora", 1001, 1020, now);
    // Link the device before past seasons are simulated. Without a device, the club would be treated as
    // another player's club.
    if (!device.empty()) LinkDevice(*club, device);
    SetSquad(*club, PresetSquad(2), [](const auto& card) {
        static constexpr int levels[] = {20, 32, 29, 27, 25};  // footballer levels for rarities 1 to 5
        return levels[std::clamp(card.RarityId, 1, 5) - 1];
    });
    club->division_rank = 2;
    // Starts the club in the previous season, which is then simulated, so that it already has past results.
    JoinSeason(*this, *club, now - SeasonCalendar::length);
    AdvanceSeasons(*this, *club, now);
    club->campaigns[0]->is_league_paid = club->campaigns[0]->is_cup_paid = true;
    // Adds the tired reserves after simulating the past matches, because the simulation would restore their
    // stamina.
    AddReserves(*club, 32, now);
    AddTrainees(*club, now);
    club->SetLevel(26);
    club->point->vitality = 84;
    club->point->cash_point_paid = 100;
    club->point->cash_point_free = 250;
    club->point->game_point = 128400;
    for (auto [item, count] : {std::pair{3001, 12},
                               {3002, 4},
                               {3003, 2},
                               {4, 7},
                               {4002, 1},
                               {8001, 3},
                               {8002, 1},
                               {9001, 4},
                               {9002, 1},
                               {7021, 1},
                               {7022, 1},
                               {7121, 1}})
        club->AddItem(item, count);
    for (int other = 1; other < 12; other++)  // adds 11 more emblems and 11 more kits
        for (int first : {1001, 1020}) club->AddItem(first + other, 1);
    club->AddPresent(ObjectType::Item, ItemId::Cash, 2000, "PRESENT_REASON_MAINTENANCE",
                     now - 3 * secondsPerDay);
    club->AddPresent(ObjectType::Item, ItemId::Drink, 3, "PRESENT_REASON_EVENT", now - secondsPerDay, 7);
    club->AddPresent(ObjectType::Footballer, 10291, 1, "PRESENT_REASON_EVENT", now - 3600, 30);
    club->user->login_day_total = 41;
    club->user->login_day_continue = 6;
    club->user->last_login_dt = FormatDate(now - secondsPerDay);
    club->win = 58;
    club->draw = 17;
    club->lose = 23;
    club->goal = 171;
    club->goal_against = 98;
    club->message = "Under the lights since 1911.";
    club->login_bonus_day = 7;
    FinishFirstMissions(*club, now);
    FinishFirstStages(*club);
    // Adds three friends and a pending friend request.
    for (std::size_t i = 0; i < 4 && i < state.clubs.size(); i++) {
        const auto& other = state.clubs[i];
        if (other != club && other->devices.empty())
            AddFriendship(other->Id(), club->Id(), now)->is_accepted = i < 3;
    }
    return club;
}

// Adds the simulated clubs, which are never saved. Skips those whose name is already taken by a club in the
// saved world.
void World::AddSimulatedClubs(std::int64_t now) {
    List<Club> simulatedClubs = SimulatedClubs::Create(now);
    std::erase_if(simulatedClubs, [this](const auto& other) {
        return std::ranges::any_of(state.clubs,
                                   [&](const auto& club) { return club->user->name == other->user->name; });
    });
    state.clubs.insert(state.clubs.begin(), simulatedClubs.begin(), simulatedClubs.end());
}

void World::LinkDevice(Club& club, std::string_view device) {
    for (const auto& other : state.clubs) std::erase(other->devices, device);
    club.devices.push_back(device);
}

void World::UnlinkDevices() {
    givesSampleClubs = false;
    for (const auto& club : state.clubs) club->devices = Empty;
}

std::string World::LogIn(const Club& club) {
    std::erase_if(sessions, [&](const auto& session) { return session.second == club.Id(); });
    std::string session = RandomText(32);
    sessions[session] = club.Id();
    return session;
}

std::shared_ptr<Friendship> World::AddFriendship(int from, int to, std::int64_t now) {
    auto friendship = std::make_shared<Friendship>();
    friendship->from = from;
    friendship->to = to;
    friendship->since = now;
    state.friendships.push_back(friendship);
    return friendship;
}

void World::EndFriendship(const std::shared_ptr<Friendship>& friendship) {
    std::erase(state.friendships, std::shared_ptr(friendship));
}

SeasonCalendar World::CalendarOf(int season) const {
    const int first = Calendar(state.season_start).Season();
    return {state.season_start, state.season_start + (season - first + 1) * SeasonCalendar::length - 1};
}

// Skips to a step of the season by moving the season's start date, not the clock. Past matches are then
// simulated again, with the squads that the player has chosen for them.
void World::BeginStep(int step, std::int64_t now, double minutes) {
    SeasonCalendar calendar = Calendar(now);
    std::int64_t shift = now - 1 - calendar.StartOfStep(step);
    if (minutes > 0)
        shift = std::min(shift, now + static_cast<std::int64_t>(minutes * 60) - calendar.EndOfStep(step));
    state.season_start += shift;
    for (const auto& club : state.clubs) {
        if (club->campaigns.empty() || club->campaigns.back()->season != calendar.Season()) continue;
        auto orders = club->campaigns.back()->orders;
        club->campaigns.pop_back();
        club->results = Empty;
        club->match_rewards = Empty;
        JoinSeason(*this, *club, now, orders);
    }
}

void World::BeginNextSeason(std::int64_t now) { state.season_start += now - 1 - Calendar(now).End(); }

int World::OwnerOfReceipt(std::string_view order) const {
    for (const auto& receipt : state.receipts)
        if (receipt->order == order) return receipt->user_id;
    return 0;
}

void World::AddReceipt(std::string_view order, int userId) {
    auto receipt = std::make_shared<StoreReceipt>();
    receipt->order = order;
    receipt->user_id = userId;
    state.receipts.push_back(receipt);
}

std::vector<World::Table> World::MasterTables() const {
    std::vector<Table> result;
    for (const auto& table : sample::MasterTables::All())
        result.push_back({table.name, table.version + AddedVersionCount(table.name)});
    return result;
}

int World::AddedVersionCount(std::string_view table) const {
    return static_cast<int>(
        std::ranges::count_if(state.raised, [=](const auto& name) { return name == table; }));
}

std::string World::MasterHash() const {
    std::string versions;
    for (const Table& table : MasterTables()) versions += table.name + std::to_string(table.version);
    return Utility::BytesToHexString(EncryptUtility::CalcMd5(AsBytes(versions)));
}

bool World::AddTableVersion(std::string_view name) {
    const auto& all = sample::MasterTables::All();
    if (std::ranges::find(all, name, &sample::MasterTables::Table::name) == all.end()) return false;
    state.raised.push_back(name);
    return true;
}

std::string World::RandomText(std::size_t length) { return sample::RandomText(length, std::random_device()); }

int World::Random(int from, int to) { return std::uniform_int_distribution(from, to)(random); }

}  // namespace sample
