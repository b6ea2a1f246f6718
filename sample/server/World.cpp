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
#include "sample/server/Recruit.h"
#include "sample/server/SimulatedClubs.h"
#include "sample/tables/MasterTables.h"

namespace sample {

using namespace game;

namespace {

std::unique_ptr<MasterTableSet> ReadTables() {
    DatabaseManager::TablesByName copies;
    for (const auto& table : MasterTables::All()) {
        std::string name = table.name + "Server";
        copies[name] = MasterDataDeserializer::DeserializeMasterData(name, MasterTables::Read(table.name));
    }
    return std::make_unique<MasterTableSet>(std::move(copies));
}

// Gives a new club its first footballers and squads, as specified in m_footballer_preset. `levelOf` returns
// the level for a footballer card.
template <class LevelOf>
void AddPresetSquads(Club& club, PresetType type, LevelOf levelOf) {
    std::vector<int> footballerIds, cells;
    for (const auto& row : FootballerPresetDatabase::GetAll()) {
        if (row.PresetType != type) continue;
        auto footballer =
            club.AddFootballer(row.FootballerId, levelOf(FootballerDatabase::Get(row.FootballerId)));
        footballer->new_flag = 0;
        footballerIds.push_back(footballer->id);
        // The outfield players come first. The others don't need a grid cell.
        if (cells.size() < UserTeam::FieldSlotCount) cells.push_back(row.Position);
    }
    club.AddTeams(footballerIds, cells);
}

int SampleClubLevelOf(const FootballerMaster& card) {
    static constexpr int levels[] = {20, 32, 29, 27, 25};  // for rarities 1 to 5
    return levels[std::clamp(card.RarityId, 1, 5) - 1];
}

// Returns the ids of up to `count` cards that the club doesn't own yet, including at most two goalkeepers.
std::vector<int> ChooseReserves(const Club& club, std::size_t count) {
    constexpr int maxKeepers = 2;

    // Starts with every second card, so that the reserves aren't all from the beginning of the table.
    const auto cards = FootballerDatabase::GetAll();
    std::vector<FootballerMaster> candidates;
    for (std::size_t i = 0; i < cards.size(); i += 2) candidates.push_back(cards[i]);
    for (std::size_t i = 1; i < cards.size(); i += 2) candidates.push_back(cards[i]);

    std::vector<int> reserves;
    int keepers = 0;
    for (const FootballerMaster& card : candidates) {
        if (reserves.size() == count) break;
        const bool isOwned = std::ranges::any_of(
            club.footballers, [&](const auto& footballer) { return footballer->footballer_id == card.Id; });
        if (isOwned) continue;

        if (FootballerDatabaseExtension::GetBasePosition(card) == FootballerPositionType::Gk) {
            if (keepers == maxKeepers) continue;
            ++keepers;
        }
        reserves.push_back(card.Id);
    }
    return reserves;
}

// Gives the first squad a past: it joined the club long before the other footballers, so it doesn't count as
// new, and it has played in the seven earlier seasons.
void GiveSquadAHistory(Club& club, std::int64_t now) {
    constexpr int daysSinceJoining = 840;  // a multiple of all form cycles, so today's form stays the same
    for (const auto& footballer : club.footballers) {
        footballer->get_dt = FormatDate(now - daysSinceJoining * secondsPerDay);
        // These factors keep the totals just below those of the club.
        footballer->match_cnt *= 5;
        footballer->goal_cnt *= 3;
        footballer->mom_cnt *= 3;
    }
}

// Adds footballers like those that a player collects within a few weeks. They differ in level, date of
// joining and stamina. They include two goalkeepers and a second card of a squad member. The player has
// recruited the last ones.
void AddReserves(Club& club, int count, std::int64_t now) {
    constexpr int secondsBetweenSignings = 52000, recruitCount = 6, goldenCampaign = 5;
    int number = count;  // counts down: the footballer with the number 1 was the last to join the club
    for (int cardId : ChooseReserves(club, count)) {
        // These formulas only spread the values.
        const int level = 1 + number * 7 % 24;
        const int staminaPercent = 100 - number * 11 % 90;
        auto footballer = club.AddFootballer(cardId, level);
        footballer->get_dt = FormatDate(now - number * secondsBetweenSignings);
        footballer->new_flag = number < 4;
        footballer->match_cnt = number / 2;  // he has come on in some of the matches since then
        footballer->stamina = footballer->max_stamina.value_or(100) * staminaPercent / 100;
        if (number % 9 == 0) footballer->lock_flag = UserFootballer::LockFlag::On;
        if (number <= recruitCount) AddToRecruitHistory(club, goldenCampaign, *footballer);
        --number;
    }
}

// Adds footballers for the training screens: four more cards of a winger in the squad, one of them with
// higher abilities. Also changes four of the reserves: one has reached his level cap, one has completed all
// limit breaks, one has unspent bonus points, and one wears boots that are used up when he takes them off.
void AddTrainees(Club& club, std::int64_t now) {
    constexpr int winger = 10091, strongerWinger = 10092;
    for (int cardId : {winger, winger, winger, strongerWinger}) {
        auto spare = club.AddFootballer(cardId);
        spare->get_dt = FormatDate(now - 30 * secondsPerDay);
        spare->new_flag = 0;
    }

    std::vector<std::shared_ptr<UserFootballer>> reserves;
    for (std::size_t i = UserTeam::SlotCount; reserves.size() < 4; ++i) {
        const auto& footballer = club.footballers[i];
        if (footballer->GetBasePosition() != FootballerPositionType::Gk) reserves.push_back(footballer);
    }
    UserFootballer &capped = *reserves[0], &complete = *reserves[1];
    UserFootballer &withPoints = *reserves[2], &withBoots = *reserves[3];
    AddExperience(capped, 1000000);  // enough to reach the level cap
    complete.limit_break_num = GameDefinition::Specification::LimitBreakMaxCount;
    complete.star_num = FootballerRarityDatabase::GetMaxPts(complete.GetFootballerMaster().RarityId);
    withPoints.bonus_point = 4200;
    withBoots.equipment_id = ItemId::TideBoots;
}

// Sets the sample club's level, vitality and currencies, and the statistics from before it was created.
void SetSampleProgress(Club& club, std::int64_t now) {
    club.SetLevel(26);
    club.point->vitality = 84;
    club.point->cash_point_paid = 100;
    club.point->cash_point_free = 250;
    club.point->game_point = 128400;

    club.user->login_day_total = 41;
    club.user->login_day_continue = 6;
    club.user->last_login_dt = FormatDate(now - secondsPerDay);
    club.login_bonus_day = 7;

    club.win = 58;
    club.draw = 17;
    club.lose = 23;
    club.goal = 171;
    club.goal_against = 98;
    club.message = "Under the lights since 1911.";
}

void AddSampleItems(Club& club) {
    static constexpr std::pair<int, int> itemCounts[] = {
        {ItemId::Drink, 40},       {ItemId::PhysioKit, 4},        {ItemId::GoldenDrink, 2},
        {ItemId::Ticket, 7},       {ItemId::GoldenTicket, 1},     {ItemId::TeamTalk, 3},
        {ItemId::CaptainsTalk, 1}, {ItemId::EnergyBar, 4},        {ItemId::EnergyPack, 1},
        {ItemId::NightBoots, 1},   {ItemId::LamplighterBoots, 1}, {ItemId::GripGloves, 1}};
    for (auto [item, count] : itemCounts) club.AddItem(item, count);

    // Emblems and kits in addition to those that the club uses. The shop sells the others.
    constexpr int extraEmblems = 11, extraKits = 7;
    for (int i = 1; i <= extraEmblems; i++) club.AddItem(ItemId::FirstEmblem + i, 1);
    for (int i = 1; i <= extraKits; i++) club.AddItem(ItemId::FirstKit + i, 1);
}

void AddSamplePresents(Club& club, std::int64_t now) {
    constexpr int giftFootballer = 10291, oneWeek = 7, oneMonth = 30;
    club.AddPresent(ObjectType::Item, ItemId::Cash, 2000, "PRESENT_REASON_MAINTENANCE",
                    now - 3 * secondsPerDay);
    club.AddPresent(ObjectType::Item, ItemId::Drink, 3, "PRESENT_REASON_EVENT", now - secondsPerDay, oneWeek);
    club.AddPresent(ObjectType::Footballer, giftFootballer, 1, "PRESENT_REASON_EVENT", now - 3600, oneMonth);
}

// Adds three friends and a pending friend request.
void AddSampleFriends(World& world, const Club& club, std::int64_t now) {
    constexpr std::size_t friendCount = 3, requestCount = 1;
    const auto& clubs = world.Clubs();
    for (std::size_t i = 0; i < friendCount + requestCount && i < clubs.size(); i++) {
        const Club& other = *clubs[i];
        if (&other == &club || other.HasPlayer()) continue;
        auto friendship = world.AddFriendship(other.Id(), club.Id(), now);
        friendship->is_accepted = i < friendCount;
    }
}

}  // namespace

World::World(std::string saveFile)
    : saveFile(std::move(saveFile)), tables(ReadTables()), random(std::random_device()()) {
    MasterTableSet::LookupScope lookupScope(*tables);
    LoadOrCreate();
    if (state.social_account.empty()) CreateAccounts();
}

World::~World() = default;

void World::LoadOrCreate() {
    const bool isNewWorld = !LoadSavedState();
    for (const auto& club : state.clubs) {
        // In worlds saved by older versions, clubs have a squad for their profile that can't be changed.
        std::erase_if(club->teams, [](const auto& team) {
            return team->team_type == static_cast<int>(TeamType::Profile);
        });
        // Since the world was saved, levels can have become cheaper.
        for (const auto& footballer : club->footballers) AddExperience(*footballer, 0);
    }
    // A new world starts in its second season, which began four days ago.
    if (isNewWorld) state.season_start = StartOfDay(Now()) - SeasonCalendar::length - 4 * secondsPerDay;
    AddSimulatedClubs(Now());
    ReleaseNewBundles(isNewWorld);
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
        constexpr bool isLenient = true;
        if (JsonUtility::JsonToObject(json, state, isLenient) && (state.season_start || !state.clubs.empty()))
            return true;
    } catch (const std::exception&) {
        // Handled below, like a file with the wrong content.
    }

    state = WorldState();
    std::cerr << "The sample world in " << saveFile << " can't be read: it is now "
              << engine::RenameDamagedFile(saveFile) << ", and a new one begins." << std::endl;
    return false;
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

// Releases the asset bundles that have changed since the world was last loaded. They need a new patch,
// because clients download each patch only once.
void World::ReleaseNewBundles(bool isNewWorld) {
    constexpr int originalPatches = 0;
    const auto assetTable = MasterTables::Read(assetTableName);
    if (isNewWorld) {
        UpdateReleases(state.releases, assetTable, originalPatches);
        return;
    }

    const int newPatch = AddedVersionCount(assetTableName) + 1;
    const bool hasNewBundles = UpdateReleases(state.releases, assetTable, newPatch);
    if (!hasNewBundles) return;
    AddTableVersion(assetTableName);
    Save();
}

void World::CreateAccounts() {
    if (state.store_key.empty()) state.store_key = Signature::NewKey();
    state.social_account = RandomText(20);

    // In worlds saved by older versions, clubs are linked to a hard-coded social account. Replace it with the
    // random account.
    for (const auto& club : state.clubs)
        if (!club->facebook_account.empty()) club->facebook_account = state.social_account;
    Save();
}

bool World::IsNew() const {
    return std::ranges::none_of(state.clubs, [](const auto& club) { return club->HasPlayer(); });
}

std::vector<std::uint8_t> World::AssetTable() const {
    return WithNewPatches(MasterTables::Read(assetTableName), state.releases,
                          AddedVersionCount(assetTableName));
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
    const auto found =
        std::ranges::find_if(state.clubs, [&](const auto& club) { return club->Id() == userId; });
    if (found == state.clubs.end()) return nullptr;

    // Simulated clubs get their footballers when they are needed for the first time.
    if (SimulatedClubs::Contains(userId) && (*found)->footballers.empty())
        SimulatedClubs::SignFootballers(**found);
    return *found;
}

std::shared_ptr<Club> World::AddClub(const std::string& name, int emblem, int uniform, std::int64_t now) {
    const int id = state.next_user_id;
    state.next_user_id++;
    auto club = Club::Create(id, RandomText(gameIdLength), name, emblem, uniform, now);
    state.clubs.push_back(club);
    return club;
}

std::shared_ptr<Club> World::Register(std::string_view device, const std::string& name, int emblem,
                                      int uniform, std::int64_t now) {
    // Moves the championship to the start of a season, so the first player doesn't miss any matches: `now` is
    // then between the draw of the league groups (at noon) and the first match (at noon on the next day).
    if (IsNew()) state.season_start = StartOfDay(now - secondsPerDay / 2) - SeasonCalendar::length;

    auto club = AddClub(name, emblem, uniform, now);
    AddPresetSquads(*club, NewClubPreset, [](const auto&) { return 1; });
    club->AddItem(ItemId::Coins, 300);
    club->AddItem(ItemId::Cash, 10000);
    club->AddItem(ItemId::Drink, 5);
    club->AddItem(ItemId::Ticket, 1);
    club->AddPresent(ObjectType::Item, ItemId::EnergyBar, 2, "PRESENT_REASON_WELCOME", now);
    LinkDevice(*club, device);
    return club;
}

std::shared_ptr<Club> World::AddSampleClub(std::string_view device, std::int64_t now) {
    auto club = AddClub("Velmora", ItemId::FirstEmblem, ItemId::FirstKit, now);
    // Link the device before past seasons are simulated. Without a device, the club would be treated as
    // another player's club.
    if (!device.empty()) LinkDevice(*club, device);
    AddPresetSquads(*club, SampleClubPreset, SampleClubLevelOf);

    // Starts the club in the previous season, which is then simulated, so that it already has past results.
    club->division_rank = 2;
    JoinSeason(*this, *club, now - SeasonCalendar::length);
    AdvanceSeasons(*this, *club, now);
    club->campaigns[0]->is_league_paid = club->campaigns[0]->is_cup_paid = true;

    GiveSquadAHistory(*club, now);
    // Adds the tired reserves after simulating the past matches, because the simulation would restore their
    // stamina.
    AddReserves(*club, 32, now);
    AddTrainees(*club, now);

    SetSampleProgress(*club, now);
    AddSampleItems(*club);
    AddSamplePresents(*club, now);
    FinishFirstMissions(*club, now);
    FinishFirstStages(*club);
    AddSampleFriends(*this, *club, now);
    return club;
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
    // Compares with a copy, because `friendship` can be an element of this list.
    std::erase(state.friendships, std::shared_ptr(friendship));
}

SeasonCalendar World::CalendarOf(int season) const {
    const int firstSeason = Calendar(state.season_start).Season();
    const std::int64_t end = state.season_start + (season - firstSeason + 1) * SeasonCalendar::length;
    return {state.season_start, end - 1};
}

// Skips to a step of the season by moving the season's start date, not the clock. Past matches are then
// simulated again, with the squads that the player has chosen for them.
void World::BeginStep(int step, std::int64_t now, double minutes) {
    const SeasonCalendar calendar = Calendar(now);
    const std::int64_t stepStart = now - 1;  // the step has already begun
    std::int64_t shift = stepStart - calendar.StartOfStep(step);
    if (minutes > 0) {
        const std::int64_t nextStep = now + static_cast<std::int64_t>(minutes * 60);
        shift = std::min(shift, nextStep - calendar.EndOfStep(step));
    }
    state.season_start += shift;

    for (const auto& club : state.clubs) {
        if (club->campaigns.empty() || club->campaigns.back()->season != calendar.Season()) continue;
        const auto orders = club->campaigns.back()->orders;
        club->campaigns.pop_back();
        club->results = Empty;
        club->match_rewards = Empty;
        JoinSeason(*this, *club, now, orders);
    }
}

void World::BeginNextSeason(std::int64_t now) {
    const std::int64_t nextSeasonStart = now - 1;  // the season has already begun
    state.season_start += nextSeasonStart - Calendar(now).End();
}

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

std::vector<MasterTables::Table> World::TableVersions() const {
    std::vector<MasterTables::Table> versions = MasterTables::All();
    for (MasterTables::Table& table : versions) table.version += AddedVersionCount(table.name);
    return versions;
}

int World::AddedVersionCount(std::string_view table) const {
    return static_cast<int>(
        std::ranges::count_if(state.raised, [=](const auto& name) { return name == table; }));
}

std::string World::MasterHash() const {
    std::string versions;
    for (const auto& table : TableVersions()) versions += table.name + std::to_string(table.version);
    return Utility::BytesToHexString(EncryptUtility::CalcMd5(AsBytes(versions)));
}

bool World::AddTableVersion(std::string_view name) {
    const auto& all = MasterTables::All();
    if (std::ranges::find(all, name, &MasterTables::Table::name) == all.end()) return false;
    state.raised.push_back(name);
    return true;
}

std::string World::RandomText(std::size_t length) { return sample::RandomText(length, std::random_device()); }

int World::Random(int from, int to) { return std::uniform_int_distribution(from, to)(random); }

}  // namespace sample
