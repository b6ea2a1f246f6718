#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "game/masterdata/competition/TeamType.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/ChampionshipRecords.h"
#include "game/net/GachaMessages.h"
#include "game/net/PlayerRecords.h"
#include "game/net/club/MatchTeam.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"
#include "sample/server/Campaign.h"
#include "sample/server/Clock.h"

namespace sample {

// Items that the game rules refer to.
struct ItemId {
    static constexpr int Coins = 1, Cash = 2, Drink = 3001, Ticket = 4;
};

using ItemType = game::ItemDatabase::ItemType;
ItemType TypeOf(int itemId);  // none of the enumerators if there is no such item

// Kinds of objects that a reward, present or draw can contain.
struct ObjectType {
    static constexpr int Item = 1, Footballer = 2;
};

// Random letters and digits, without those that are easily confused.
template <class Source>
std::string RandomText(std::size_t length, Source&& source) {
    static constexpr std::string_view letters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    std::string text;
    while (text.size() < length) text += letters[source() % letters.size()];
    return text;
}

// All data of one club, as a record that is saved with the world. Clubs without a device represent other
// players. The master tables must be loaded.
struct Club : game::DataBasis {
    game::List<game::Text> devices = game::Empty;  // ids of the devices that play this club
    game::Text facebook_account = game::Empty;
    game::Text change_digest = game::Empty;  // hash of the transfer id and password
    game::Text message = game::Empty;
    int region_id = 2, language_id = 2;

    std::shared_ptr<game::UserData> user = std::make_shared<game::UserData>();
    std::shared_ptr<game::UserPoint> point = std::make_shared<game::UserPoint>();
    std::int64_t vitality_time = 0;  // recovery up to this time is included in `point`
    std::int64_t stamina_time = 0;   // the same for the footballers' stamina
    game::List<game::UserItem> items = game::Empty;
    game::List<game::UserFootballer> footballers = game::Empty;
    game::List<int> history = game::Empty;  // every card that the club has ever owned
    game::List<game::UserTeam> teams = game::Empty;
    game::List<game::UserTeamMemberChange> member_changes = game::Empty;
    game::List<game::UserTeamTacticChange> tactic_changes = game::Empty;

    game::List<game::UserPresent> presents = game::Empty;
    game::List<game::UserMission> missions = game::Empty;
    game::List<game::UserDailyMission> daily_missions = game::Empty;
    game::List<int> tutorials = game::Empty;
    game::List<game::UserChallengeStage> challenge_stages = game::Empty;
    game::List<game::UserChallengeMatch> challenge_matches = game::Empty;
    // Number of purchases of each shop set during its current offer, and the start of that offer.
    game::Dictionary<int, int> purchases = game::Empty;
    game::Dictionary<int, game::Text> purchases_since = game::Empty;
    game::List<game::MessageGetUserGachaHistory::UserGachaItemHistory> drawn = game::Empty;
    game::List<Campaign> campaigns = game::Empty;  // seasons of the championship that the club has entered
    // Rewards for seasons and matches that have been paid but that the player hasn't seen yet. The flags tell
    // whether they have been sent to the client.
    game::List<game::ResultReward> results = game::Empty;
    game::List<game::ChampionshipMatchReward> match_rewards = game::Empty;
    bool results_told = false, match_rewards_told = false;
    int login_bonus_day = 0;
    int division_rank = 0;
    int win = 0, draw = 0, lose = 0, goal = 0, goal_against = 0;  // results from before matches were recorded
    // Results since then, without the championship.
    int single_win = 0, single_draw = 0, single_lose = 0, single_goal = 0, single_goal_against = 0;
    int next_id = 1;  // for the next object that the club receives

    RECORD(Club, devices, facebook_account, change_digest, message, region_id, language_id, user, point,
           vitality_time, stamina_time, items, footballers, history, teams, member_changes, tactic_changes,
           presents, missions, daily_missions, tutorials, challenge_stages, challenge_matches, purchases,
           purchases_since, drawn, campaigns, results, match_rewards, match_rewards_told, login_bonus_day,
           division_rank, win, draw, lose, goal, goal_against, single_win, single_draw, single_lose,
           single_goal, single_goal_against, next_id)

    static std::shared_ptr<Club> Create(int id, const std::string& gameId, const std::string& name,
                                        int emblem, int uniform, std::int64_t now);

    int Id() const { return user->id; }
    int NewId() { return user->id * 100000 + next_id++; }  // unique among all clubs

    // Currencies and items. Free coins are spent before paid ones. Pay returns false if there are too few.
    int OwnedCount(int itemId) const;
    bool Pay(int itemId, int count);
    void RecoverVitality(std::int64_t now);
    bool SpendVitality(int count, std::int64_t now);
    void AddVitality(int count);  // may exceed the maximum
    void AddExperience(int exp);
    void SetLevel(int level);  // also refills the vitality

    // Adds a match of any kind to the statistics of the footballers who played.
    void CountMatch(const game::List<game::MatchApiReceiveData::UserFootballeGameResult>& players);
    // Reduces the stamina of those who played a championship match. It recovers with time.
    void SpendStamina(const game::List<game::MatchApiReceiveData::UserFootballeGameResult>& players,
                      int tactic);
    void RecoverStamina(std::int64_t now);

    // Adds items, or points if the item is a currency. Returns the item's new state, null for currencies.
    std::shared_ptr<game::UserItem> AddItem(int itemId, int count);
    std::shared_ptr<game::UserFootballer> AddFootballer(int cardId, int level = 1);
    void Give(int objectType, int objectId, int count);
    int FreeCapacity(int objectType, int objectId) const;  // how many more the club can hold; may be negative
    // Adds as many objects as the club has room for, and puts the rest in the present box. Returns that
    // present, or null if there was room for all.
    std::shared_ptr<game::UserPresent> Deliver(int objectType, int objectId, int count,
                                               std::string_view reason, std::int64_t now);
    std::shared_ptr<game::UserPresent> AddPresent(int objectType, int objectId, int count,
                                                  std::string_view reason, std::int64_t now,
                                                  int daysValid = 0);

    // Return null if there is none.
    std::shared_ptr<game::UserFootballer> Footballer(int id) const;
    std::shared_ptr<game::UserItem> Item(int id) const;
    std::shared_ptr<game::UserTeam> Team(int id) const;
    std::shared_ptr<game::UserTeam> CurrentTeam(game::TeamType type) const;
    game::List<game::UserFootballer> FootballersOf(const game::UserTeam& team) const;

    // Adds a squad of the given footballers: ten outfield players with their grid cells, the goalkeeper, the
    // bench.
    std::shared_ptr<game::UserTeam> AddTeam(game::TeamType type, int setId,
                                            std::span<const int> footballerIds, std::span<const int> cells);
    // Adds the same squad for every kind of match.
    void AddTeams(std::span<const int> footballerIds, std::span<const int> cells);
    int Power(const game::UserTeam& team) const;  // of the starting eleven

    game::UserProfile Profile(int division) const;
    int CaptainCard() const;
};

// Sets a footballer's abilities to those of his card at his level, or to a percentage of them.
void SetAbilities(game::UserFootballer& footballer, int percent = 100);

// Adds experience and raises his level, up to the cap that depends on his limit breaks. Each new level brings
// bonus points.
void AddExperience(game::UserFootballer& footballer, int exp);

// Copies everything that the player can edit, but not the identity of the squad.
void CopyTeam(const game::MatchTeam& from, game::UserTeam& to);

}  // namespace sample
