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

struct MatchReview;

// Ids of the items that the server's code refers to.
struct ItemId {
    static constexpr int Coins = 1, Cash = 2;
    static constexpr int Ticket = 4, GoldenTicket = 4002, NightTicket = 4003;
    static constexpr int Drink = 3001, PhysioKit = 3002, GoldenDrink = 3003;
    static constexpr int TeamTalk = 8001, CaptainsTalk = 8002;
    static constexpr int EnergyBar = 9001, EnergyPack = 9002;
    static constexpr int NightBoots = 7021, LamplighterBoots = 7022, TideBoots = 7023, GripGloves = 7121;
    static constexpr int FirstEmblem = 1001, FirstKit = 1020;
};
constexpr bool IsCurrency(int itemId) { return itemId == ItemId::Coins || itemId == ItemId::Cash; }

using ItemType = game::ItemDatabase::ItemType;
ItemType TypeOf(int itemId);  // returns ItemType(0) if there is no such item

// The type of a reward, a present or a prize in a recruitment campaign.
struct ObjectType {
    static constexpr int Item = 1, Footballer = 2;
};

// Squads in the table m_footballer_preset.
enum PresetType { NewClubPreset = 1, SampleClubPreset = 2 };

// Returns random letters and digits, without 0, O, 1 and I, which are easily confused.
template <class Source>
std::string RandomText(std::size_t length, Source&& source) {
    static constexpr std::string_view letters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    std::string text;
    while (text.size() < length) text += letters[source() % letters.size()];
    return text;
}
constexpr std::size_t gameIdLength = 9;  // length of the random id that players search for

// A club with its squads, items and other data. Most functions read the master tables.
struct Club : game::DataBasis {
    game::List<game::Text> devices = game::Empty;  // ids of the devices that can log in to this club
    game::Text facebook_account = game::Empty;
    game::Text change_digest = game::Empty;  // hash of the transfer id and password
    game::Text message = game::Empty;
    int region_id = 2, language_id = 2;

    std::shared_ptr<game::UserData> user = std::make_shared<game::UserData>();
    std::shared_ptr<game::UserPoint> point = std::make_shared<game::UserPoint>();
    std::int64_t vitality_time = 0;  // `point` includes the vitality recovered until this time
    std::int64_t stamina_time = 0;   // `footballers` includes the stamina recovered until this time
    game::List<game::UserItem> items = game::Empty;
    game::List<game::UserFootballer> footballers = game::Empty;
    game::List<int> history = game::Empty;  // ids of all footballer cards that the club has ever owned
    // The club's squads. Each type of match has its own squads, which are numbered by `team_set_id`.
    game::List<game::UserTeam> teams = game::Empty;
    game::List<game::UserTeamMemberChange> member_changes = game::Empty;
    game::List<game::UserTeamTacticChange> tactic_changes = game::Empty;

    game::List<game::UserPresent> presents = game::Empty;
    game::List<game::UserMission> missions = game::Empty;
    game::List<game::UserDailyMission> daily_missions = game::Empty;
    game::List<int> tutorials = game::Empty;
    game::List<game::UserChallengeStage> challenge_stages = game::Empty;
    game::List<game::UserChallengeMatch> challenge_matches = game::Empty;
    // For each item set in the shop: the number of purchases during the current offer, and the start of that
    // offer.
    game::Dictionary<int, int> purchases = game::Empty;
    game::Dictionary<int, game::Text> purchases_since = game::Empty;
    // The footballers and items that the club has obtained in recruitment campaigns, oldest first.
    game::List<game::MessageGetUserGachaHistory::UserGachaItemHistory> drawn = game::Empty;
    game::List<Campaign> campaigns = game::Empty;  // seasons of the championship that the club has entered
    // Rewards for seasons and championship matches that the player hasn't seen yet.
    game::List<game::ResultReward> results = game::Empty;
    game::List<game::ChampionshipMatchReward> match_rewards = game::Empty;
    // Whether the client has requested `results` and `match_rewards`.
    bool results_told = false, match_rewards_told = false;
    // Text keys of the sentences in the reviews of the club's latest matches, oldest first.
    game::List<game::Text> read_reviews = game::Empty;
    int login_bonus_day = 0;  // number of days on which the club has received a login bonus
    int division_rank = 0;
    // Made-up results from before the club was created. Only the sample club has any.
    int win = 0, draw = 0, lose = 0, goal = 0, goal_against = 0;
    // Results of friendly and challenge matches.
    int single_win = 0, single_draw = 0, single_lose = 0, single_goal = 0, single_goal_against = 0;
    // The simulated club that sent the latest friend request, and when. Also known after the request was
    // rejected.
    int last_requester = 0;
    std::int64_t last_request_time = 0;
    int next_id = 1;  // counter used by NewId()

    RECORD(Club, devices, facebook_account, change_digest, message, region_id, language_id, user, point,
           vitality_time, stamina_time, items, footballers, history, teams, member_changes, tactic_changes,
           presents, missions, daily_missions, tutorials, challenge_stages, challenge_matches, purchases,
           purchases_since, drawn, campaigns, results, match_rewards, match_rewards_told, read_reviews,
           login_bonus_day, division_rank, win, draw, lose, goal, goal_against, single_win, single_draw,
           single_lose, single_goal, single_goal_against, last_requester, last_request_time, next_id)

    static std::shared_ptr<Club> Create(int id, const std::string& gameId, const std::string& name,
                                        int emblem, int uniform, std::int64_t now);

    int Id() const { return user->id; }
    bool HasPlayer() const { return !devices.empty(); }  // false for simulated clubs
    // Returns a new id for a footballer, squad, present or other object of this club. No other club uses it.
    int NewId() { return user->id * 100000 + next_id++; }

    int OwnedCount(int itemId) const;  // number of items, or amount of a currency
    // Returns false if the club can't afford the price. Spends free coins before purchased ones.
    bool Pay(int itemId, int count);

    // Adds the vitality that the club has recovered until `now`.
    void RecoverVitality(std::int64_t now);
    bool SpendVitality(int count, std::int64_t now);  // returns false if the club has less vitality
    void AddVitality(int count);                      // the vitality can exceed its maximum
    void AddExperience(int exp);
    void SetLevel(int level);  // also refills the vitality

    // Adds a match to the career statistics of the footballers who played in it.
    void AddMatchStatistics(const PlayerResults& players);
    void RememberReview(const MatchReview& review);  // so the next reviews use other sentences
    // Reduces the stamina of the footballers who played in a championship match.
    void SpendStamina(const PlayerResults& players, int tactic);
    // Adds the stamina that the footballers have recovered until `now`.
    void RecoverStamina(std::int64_t now);

    // These functions ignore the club's capacity. AddItem() adds items or an amount of a currency. It returns
    // the updated item, or null for currencies.
    std::shared_ptr<game::UserItem> AddItem(int itemId, int count);
    std::shared_ptr<game::UserFootballer> AddFootballer(int cardId, int level = 1);
    void Give(int objectType, int objectId, int count);  // adds items or footballers
    // Returns how many more footballers, or units of the given item, the club can hold. The result is
    // negative if it already holds too many.
    int FreeCapacity(int objectType, int objectId) const;
    // Adds `count` items or footballers to the club. Those that exceed its capacity are put into the present
    // box as one present. Returns this present, or null if the club could hold everything.
    std::shared_ptr<game::UserPresent> Deliver(int objectType, int objectId, int count,
                                               std::string_view reason, std::int64_t now);
    std::shared_ptr<game::UserPresent> AddPresent(int objectType, int objectId, int count,
                                                  std::string_view reason, std::int64_t now,
                                                  int daysValid = 0);

    // These functions return null if the club has no such footballer, item or squad.
    std::shared_ptr<game::UserFootballer> Footballer(int id) const;
    std::shared_ptr<game::UserItem> Item(int itemId) const;
    std::shared_ptr<game::UserTeam> Team(int id) const;
    std::shared_ptr<game::UserTeam> Team(game::TeamType type, int setId) const;
    std::shared_ptr<game::UserTeam> CurrentTeam(game::TeamType type) const;
    game::List<game::UserFootballer> FootballersOf(const game::UserTeam& team) const;

    // Adds a squad. `footballerIds` lists ten outfield players, the goalkeeper and the substitutes, and
    // `cells` the grid cells of the outfield players.
    std::shared_ptr<game::UserTeam> AddTeam(game::TeamType type, int setId,
                                            std::span<const int> footballerIds, std::span<const int> cells);
    // Adds squads for all types of matches, all with the same footballers.
    void AddTeams(std::span<const int> footballerIds, std::span<const int> cells);
    int Power(const game::UserTeam& team) const;  // total power of the starting eleven

    std::shared_ptr<game::UserTeam> ProfileTeam() const;  // the squad that other clubs see
    int CaptainCardId() const;                            // 0 if the club has no captain
    game::UserProfile Profile(int division) const;
};

// Sets a footballer's abilities to those of his card at his level, scaled to `percent`.
void SetAbilities(game::UserFootballer& footballer, int percent = 100);

// Adds experience to a footballer and raises his level, up to the cap that depends on his limit breaks. Each
// new level grants bonus points.
void AddExperience(game::UserFootballer& footballer, int exp);

// Copies the members, their positions, the captain, the formation and the tactic from one squad to another.
void CopyTeam(const game::MatchTeam& from, game::UserTeam& to);

}  // namespace sample
