#pragma once
#include <any>
#include <cstdint>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "sample/assets/NewPatches.h"
#include "sample/server/Championship.h"
#include "sample/server/Club.h"
#include "sample/tables/MasterTables.h"

namespace game {
class MasterTableSet;
struct LoginBonusData;
}  // namespace game

namespace sample {

// A friendship between two clubs, or a friend request from the club `from` that the club `to` hasn't accepted
// yet.
struct Friendship : game::DataBasis {
    int from = 0, to = 0;
    bool is_accepted = false;
    std::int64_t since = 0;  // when the friend request was sent, in seconds since 1970

    RECORD(Friendship, from, to, is_accepted, since)
};

// A purchase of coins in the platform's store that has been credited to a club.
struct StoreReceipt : game::DataBasis {
    game::Text order;
    int user_id = 0;

    RECORD(StoreReceipt, order, user_id)
};

// The last match that a club has started. The reply with its result is kept in case the client has to retry
// the request.
struct PendingMatch {
    enum Kind { Friendly, Challenge } kind = Friendly;
    int matchId = 0, teamSetId = 0, opponentId = 0;
    // The request for the result must contain these two values from the reply to the start of the match.
    int statusId = 0;
    std::string transaction;
    std::any reply;  // the reply with the result; empty until the match has been played
};

// What the home screen reports after a login: the login bonuses, and for how many days the player was absent.
// Login replies repeat this data until the player has seen it.
struct LoginSummary {
    game::List<game::LoginBonusData> bonuses = game::Empty;
    int daysAway = 0;
};

// The part of the world's state that is saved.
struct WorldState : game::DataBasis {
    game::List<Club> clubs = game::Empty;
    game::List<Friendship> friendships = game::Empty;
    // Names of the master tables that have been updated since the build. Each entry increases the version of
    // the table by one.
    game::List<game::Text> raised = game::Empty;
    game::List<BundleRelease> releases = game::Empty;
    game::List<StoreReceipt> receipts = game::Empty;
    std::int64_t season_start = 0;  // start of the championship's first season, in seconds since 1970
    game::Text store_key;           // key that signs receipts from the platform's store
    game::Text social_account;      // id of the player's account in the simulated social network
    int next_user_id = 1001;

    RECORD(WorldState, clubs, friendships, raised, releases, receipts, season_start, store_key,
           social_account, next_user_id)
};

// The state of the sample world: its clubs, sessions and master tables. Not thread-safe. Callers must hold a
// MasterTableSet::LookupScope of Tables().
class World {
public:
    // Loads the world from `saveFile`, if that file exists. Without a file name, nothing is saved.
    explicit World(std::string saveFile = "");
    ~World();

    bool Save();         // returns false and prints an error if the file can't be written
    bool IsNew() const;  // true if no club is linked to a device

    game::MasterTableSet& Tables() { return *tables; }

    // These functions return null if there is no such club.
    std::shared_ptr<Club> FindByDevice(std::string_view device) const;
    std::shared_ptr<Club> FindByFacebook(std::string_view account) const;
    std::shared_ptr<Club> FindBySession(std::string_view session) const;
    std::shared_ptr<Club> Find(int userId) const;
    const game::List<Club>& Clubs() const { return state.clubs; }

    // Creates the club of a new player, with the initial squad and gifts.
    std::shared_ptr<Club> Register(std::string_view device, const std::string& name, int emblem, int uniform,
                                   std::int64_t now);
    // Creates the sample club, which has already played for a season, and links `device` to it. If `device`
    // is empty, no device is linked.
    std::shared_ptr<Club> AddSampleClub(std::string_view device, std::int64_t now);
    // Links the device to this club, and unlinks it from any other club.
    void LinkDevice(Club& club, std::string_view device);
    void UnlinkDevices();  // also resets `givesSampleClubs`

    std::string LogIn(const Club& club);  // returns the new session id, and ends the club's earlier session
    void EndSessions() { sessions.clear(); }

    const game::List<Friendship>& Friendships() const { return state.friendships; }
    // Adds a friend request. It becomes a friendship when `is_accepted` is set.
    std::shared_ptr<Friendship> AddFriendship(int from, int to, std::int64_t now);
    void EndFriendship(const std::shared_ptr<Friendship>& friendship);

    // Returns the id of the club that a purchase was credited to, or 0 if it hasn't been credited yet.
    int OwnerOfReceipt(std::string_view order) const;
    void AddReceipt(std::string_view order, int userId);
    const std::string& StoreKey() const { return state.store_key; }
    const std::string& SocialAccount() const { return state.social_account; }

    SeasonCalendar Calendar(std::int64_t now) const { return {state.season_start, now}; }
    // Returns the calendar of a season as it is at the end of that season.
    SeasonCalendar CalendarOf(int season) const;
    // Moves the current season to the start of a step. `step` is an id in m_championship_sequence. The next
    // step follows after `minutes`, or as scheduled if `minutes` is 0.
    void BeginStep(int step, std::int64_t now, double minutes = 0);
    void BeginNextSeason(std::int64_t now);

    // Returns the master tables with their current versions: those from the build, plus one for each call of
    // AddTableVersion().
    std::vector<MasterTables::Table> TableVersions() const;
    std::string MasterHash() const;               // hash of the versions of all tables
    bool AddTableVersion(std::string_view name);  // returns false if there is no such table
    int AddedVersionCount(std::string_view table) const;
    // The master table that lists all patches of the asset bundles, including those that ReleaseNewBundles
    // has added.
    static constexpr const char* assetTableName = "m_assetbundle_version_android";
    std::vector<std::uint8_t> AssetTable() const;

    std::string RandomText(std::size_t length);  // letters and digits that aren't easily confused
    int Random(int from, int to);                // inclusive
    std::mt19937& Generator() { return random; }

    std::map<int, PendingMatch> pendingMatches;  // by club id
    // Id of each club's next random opponent, by club id. Kept until the match is played.
    std::map<int, int> nextOpponents;
    std::map<int, LoginSummary> pendingLoginSummaries;  // by club id
    bool isDirty = false;  // set if a request that usually changes nothing has changed the world

    // Commands set the following values to change the server's normal behaviour (see SampleWorld.h).
    MatchOverrides matchOverrides;  // for the next match of the player's club
    SeasonOverrides seasonOverrides;
    bool hasFixedResults = false;     // the results of championship matches don't depend on the simulation
    std::int64_t dailyOffersEnd = 0;  // end of today's offers in the shop; 0: midnight tonight
    std::vector<int> nextDraws;       // predetermined results of gacha draws: footballer or item ids
    std::int64_t recruitCampaignsEnd = 0;  // overrides the end of all recruitment campaigns, unless 0
    bool hidesRecruitCampaigns = false;    // replies contain no recruitment campaigns
    bool givesSampleClubs = false;         // a device without a club gets a new sample club at login
    int warningLevel = 0;                  // notice at login. 0: none, 1: warning, 2: account restricted

    // If the player enters this transfer id and password on a device, it gets a new sample club.
    std::string sampleChangeId, sampleChangePassword;

private:
    void LoadOrCreate();
    bool LoadSavedState();
    void AddSimulatedClubs(std::int64_t now);
    void ReleaseNewBundles(bool isNewWorld);
    void CreateAccounts();  // creates the store's key and the account in the simulated social network
    std::shared_ptr<Club> AddClub(const std::string& name, int emblem, int uniform, std::int64_t now);

    std::string saveFile;
    std::unique_ptr<game::MasterTableSet> tables;
    WorldState state;
    std::map<std::string, int, std::less<>> sessions;  // club ids by session id
    std::mt19937 random;
};

}  // namespace sample
