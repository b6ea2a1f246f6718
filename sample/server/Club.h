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

// Items that rules name.
struct ItemId {
    static constexpr int Coins = 1, Cash = 2, Drink = 3001, Ticket = 4;
};

using ItemType = game::ItemDatabase::ItemType;
ItemType TypeOf(int itemId);  // none of them for an item that isn't there

// What a reward, present or draw hands over.
struct ObjectType {
    static constexpr int Item = 1, Footballer = 2;
};

// Letters and digits that are hard to mistake.
template <class Source>
std::string RandomText(std::size_t length, Source&& source) {
    static constexpr std::string_view letters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    std::string text;
    while (text.size() < length) text += letters[source() % letters.size()];
    return text;
}

// Everything that the game server keeps of one club. It is a record itself, so the world is saved as it is.
// Clubs that no device plays are the other players. The master tables must be there.
struct Club : game::DataBasis {
    game::List<game::Text> devices = game::Empty;  // identifiers of the devices that play it
    game::Text facebook_account = game::Empty;
    game::Text change_digest = game::Empty;  // of what moves the club to another device
    game::Text message = game::Empty;
    int region_id = 2, language_id = 2;

    std::shared_ptr<game::UserData> user = std::make_shared<game::UserData>();
    std::shared_ptr<game::UserPoint> point = std::make_shared<game::UserPoint>();
    std::int64_t vitality_time = 0;  // until when recovery is counted in the points
    std::int64_t stamina_time = 0;   // likewise for the footballers
    game::List<game::UserItem> items = game::Empty;
    game::List<game::UserFootballer> footballers = game::Empty;
    game::List<int> history = game::Empty;  // every card that the club ever had
    game::List<game::UserTeam> teams = game::Empty;
    game::List<game::UserTeamMemberChange> member_changes = game::Empty;
    game::List<game::UserTeamTacticChange> tactic_changes = game::Empty;

    game::List<game::UserPresent> presents = game::Empty;
    game::List<game::UserMission> missions = game::Empty;
    game::List<game::UserDailyMission> daily_missions = game::Empty;
    game::List<int> tutorials = game::Empty;
    game::List<game::UserChallengeStage> challenge_stages = game::Empty;
    game::List<game::UserChallengeMatch> challenge_matches = game::Empty;
    // How often each set of the shop was bought since its offer began.
    game::Dictionary<int, int> purchases = game::Empty;
    game::Dictionary<int, game::Text> purchases_since = game::Empty;
    game::List<game::MessageGetUserGachaHistory::UserGachaItemHistory> drawn = game::Empty;
    game::List<Campaign> campaigns = game::Empty;  // the seasons of the championship that it entered
    // Paid for seasons and matches, until the player has read it; whether he was told.
    game::List<game::ResultReward> results = game::Empty;
    game::List<game::ChampionshipMatchReward> match_rewards = game::Empty;
    bool results_told = false, match_rewards_told = false;
    int login_bonus_day = 0;
    int division_rank = 0;
    int win = 0, draw = 0, lose = 0, goal = 0, goal_against = 0;  // before there were records of them
    // Since then, outside the championship.
    int single_win = 0, single_draw = 0, single_lose = 0, single_goal = 0, single_goal_against = 0;
    int next_id = 1;  // of what the club gets next

    RECORD(Club, devices, facebook_account, change_digest, message, region_id, language_id, user, point,
           vitality_time, stamina_time, items, footballers, history, teams, member_changes, tactic_changes,
           presents, missions, daily_missions, tutorials, challenge_stages, challenge_matches, purchases,
           purchases_since, drawn, campaigns, results, match_rewards, match_rewards_told, login_bonus_day,
           division_rank, win, draw, lose, goal, goal_against, single_win, single_draw, single_lose,
           single_goal, single_goal_against, next_id)

    static std::shared_ptr<Club> Found(int id, const std::string& gameId, const std::string& name, int emblem,
                                       int uniform, std::int64_t now);

    int Id() const { return user->id; }
    int NewId() { return user->id * 100000 + next_id++; }  // unlike those of other clubs

    // Points. Coins that were received go before bought ones. False when there are too few.
    int Held(int itemId) const;
    bool Pay(int itemId, int count);
    void RecoverVitality(std::int64_t now);
    bool SpendVitality(int count, std::int64_t now);
    void AddVitality(int count);  // may go beyond the maximum
    void AddExperience(int exp);
    void SetLevel(int level);  // with all its vitality

    // Every match, of whatever kind, counts in the records of those who played.
    void CountMatch(const game::List<game::MatchApiReceiveData::UserFootballeGameResult>& players);
    // A match of the championship costs those who played stamina; time brings it back.
    void Tire(const game::List<game::MatchApiReceiveData::UserFootballeGameResult>& players, int tactic);
    void RecoverStamina(std::int64_t now);

    // Gives an item or, for currencies, raises the points; returns the item's new state, null for currencies.
    std::shared_ptr<game::UserItem> AddItem(int itemId, int count);
    std::shared_ptr<game::UserFootballer> AddFootballer(int cardId, int level = 1);
    void Give(int objectType, int objectId, int count);
    int RoomFor(int objectType, int objectId) const;  // how many more the club takes; may be below 0
    // Gives what there is room for. The rest waits in the present box: null when there is none.
    std::shared_ptr<game::UserPresent> Deliver(int objectType, int objectId, int count,
                                               std::string_view reason, std::int64_t now);
    std::shared_ptr<game::UserPresent> AddPresent(int objectType, int objectId, int count,
                                                  std::string_view reason, std::int64_t now,
                                                  int daysValid = 0);

    // Null when it isn't there.
    std::shared_ptr<game::UserFootballer> Footballer(int id) const;
    std::shared_ptr<game::UserItem> Item(int id) const;
    std::shared_ptr<game::UserTeam> Team(int id) const;
    std::shared_ptr<game::UserTeam> CurrentTeam(game::TeamType type) const;
    game::List<game::UserFootballer> FootballersOf(const game::UserTeam& team) const;

    // A squad of the given footballers: ten field players with their cells, the keeper, the bench.
    std::shared_ptr<game::UserTeam> AddTeam(game::TeamType type, int setId,
                                            std::span<const int> footballerIds, std::span<const int> cells);
    // The same one for every kind of match.
    void AddTeams(std::span<const int> footballerIds, std::span<const int> cells);
    int Power(const game::UserTeam& team) const;  // of the first eleven

    game::UserProfile Profile(int division) const;
    int CaptainCard() const;
};

// A footballer's abilities as his card has them at his level, or a part of them.
void SetAbilities(game::UserFootballer& footballer, int percent = 100);

// Experience lifts him up to the level cap of his limit breaks; levels bring points to give out.
void AddExperience(game::UserFootballer& footballer, int exp);

// What the player edited: everything of a squad but its identity.
void CopyTeam(const game::MatchTeam& from, game::UserTeam& to);

}  // namespace sample
