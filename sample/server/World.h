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

namespace game {
class MasterTableSet;
struct LoginBonusData;
}  // namespace game

namespace sample {

// A friendship between two clubs, or a request for one that `from` has sent.
struct Friendship : game::DataBasis {
    int from = 0, to = 0;
    bool is_accepted = false;
    std::int64_t since = 0;

    RECORD(Friendship, from, to, is_accepted, since)
};

// A purchase in the platform's store that has been credited to a club.
struct StoreReceipt : game::DataBasis {
    game::Text order;
    int user_id = 0;

    RECORD(StoreReceipt, order, user_id)
};

// The match that a club has started last. Its reply is kept after the match, because the client repeats the
// request if the reply is lost.
struct PendingMatch {
    enum Kind { Friendly, Challenge } kind = Friendly;
    int matchId = 0, teamSetId = 0, opponentId = 0;
    int statusId = 0;
    std::string transaction;
    std::any reply;
};

// Login bonuses and days of absence, as reported at the last login. They are reported again at each login
// until the home screen has shown them. The home screen then requests the results of the championship.
struct LoginNews {
    game::List<game::LoginBonusData> bonuses = game::Empty;
    int daysAway = 0;
};

// The state of the world that is saved.
struct WorldState : game::DataBasis {
    game::List<Club> clubs = game::Empty;
    game::List<Friendship> friendships = game::Empty;
    // Names of master tables whose version was raised by command, once for each time.
    game::List<game::Text> raised = game::Empty;
    game::List<BundleRelease> releases = game::Empty;
    game::List<StoreReceipt> receipts = game::Empty;
    std::int64_t season_start = 0;  // start of the first season of the championship
    game::Text store_key;           // key that signs the receipts of the platform's store
    game::Text social_account;      // the player's account: signing in with it opens the club linked to it
    int next_user_id = 1001;

    RECORD(WorldState, clubs, friendships, raised, releases, receipts, season_start, store_key,
           social_account, next_user_id)
};

// The state of the sample world: its clubs, sessions and master tables. Not thread-safe. Callers must hold a
// MasterTableSet::LookupScope of Tables().
class World {
public:
    // Loads the world from the file, if it exists. Without a file name nothing is saved.
    explicit World(std::string saveFile = "");
    ~World();

    bool Save();         // returns false and prints an error if the file can't be written
    bool IsNew() const;  // no device has a club here

    game::MasterTableSet& Tables() { return *tables; }

    std::shared_ptr<Club> FindByDevice(std::string_view device) const;
    std::shared_ptr<Club> FindByFacebook(std::string_view account) const;
    std::shared_ptr<Club> FindBySession(std::string_view session) const;
    std::shared_ptr<Club> Find(int userId) const;
    const game::List<Club>& Clubs() const { return state.clubs; }

    // Creates the club of a new player, with the initial squad and gifts.
    std::shared_ptr<Club> Register(std::string_view device, const std::string& name, int emblem, int uniform,
                                   std::int64_t now);
    // Creates a club that has played for a season.
    std::shared_ptr<Club> AddSampleClub(std::string_view device, std::int64_t now);
    // Binds the device to this club, and to no other.
    void Attach(Club& club, std::string_view device);
    void ForgetDevices();

    std::string LogIn(const Club& club);  // returns the new session and ends earlier ones of the club
    void EndSessions() { sessions.clear(); }

    const game::List<Friendship>& Friendships() const { return state.friendships; }
    std::shared_ptr<Friendship> AddFriendship(int from, int to, std::int64_t now);
    void EndFriendship(const std::shared_ptr<Friendship>& friendship);

    int OwnerOfReceipt(std::string_view order) const;  // 0 if the order hasn't been credited
    void AddReceipt(std::string_view order, int userId);
    const std::string& StoreKey() const { return state.store_key; }
    const std::string& SocialAccount() const { return state.social_account; }

    SeasonCalendar Calendar(std::int64_t now) const { return {state.season_start, now}; }
    SeasonCalendar CalendarOf(int season) const;  // the calendar at the end of that season
    // Moves the current season to this step. The next step follows after `minutes`, or as scheduled if 0.
    void BeginStep(int step, std::int64_t now, double minutes = 0);
    void BeginNextSeason(std::int64_t now);

    struct Table {
        std::string name;
        int version;
    };
    std::vector<Table> MasterTables() const;
    int AddedVersionCount(std::string_view table) const;
    std::string MasterHash() const;
    bool AddTableVersion(std::string_view name);
    // Includes the patches that have been released since the build.
    std::vector<std::uint8_t> AssetTable() const;

    std::string RandomText(std::size_t length);  // letters and digits, none easily confused
    int Random(int from, int to);                // inclusive

    std::mt19937& Generator() { return random; }

    std::map<int, PendingMatch> pendingMatches;  // by club
    // The next random opponent of each club, kept until the match is played.
    std::map<int, int> nextOpponents;
    std::map<int, LoginNews> pendingLoginNews;  // by club
    bool isDirty = false;  // set when a read-only request makes a change that must be saved
    MatchOverrides nextMatch;
    SeasonOverrides season;
    std::int64_t endOfDayOffers = 0;       // overrides the end of the shop's daily offers; 0: none
    std::vector<int> nextDraws;            // results of the next draws, regardless of the probabilities
    std::int64_t recruitCampaignsEnd = 0;  // overrides the end of all recruit campaigns; 0: none
    bool hidesRecruitCampaigns = false;    // there are no campaigns at all
    bool givesSampleClubs = false;         // a device without a club gets one that has played for a season
    std::string sampleChangeId, sampleChangePassword;  // transfer id and password for such a club
    int warningLevel = 0;                              // 1 or 2: each login shows a warning

private:
    void Open();  // loads the saved world or starts a new one
    std::shared_ptr<Club> AddClub(const std::string& name, int emblem, int uniform, std::int64_t now);
    void AddOtherClubs(std::int64_t now);
    bool ReadSaved();
    void ReleaseNewBundles(bool isNew);

    std::string saveFile;
    std::unique_ptr<game::MasterTableSet> tables;
    WorldState state;
    std::map<std::string, int, std::less<>> sessions;  // session id to club id
    std::mt19937 random;
};

}  // namespace sample
