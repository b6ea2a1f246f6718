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

// Two clubs that are friends, or one that has asked the other.
struct Friendship : game::DataBasis {
    int from = 0, to = 0;
    bool is_accepted = false;
    std::int64_t since = 0;

    RECORD(Friendship, from, to, is_accepted, since)
};

// A purchase in the platform's store that has been credited.
struct StoreReceipt : game::DataBasis {
    game::Text order;
    int user_id = 0;

    RECORD(StoreReceipt, order, user_id)
};

// The match that a club began last. Once it is finished it keeps its reply, in case that was lost.
struct PendingMatch {
    enum Kind { Friendly, Challenge } kind = Friendly;
    int matchId = 0, teamSetId = 0, opponentId = 0;
    int statusId = 0;
    std::string transaction;
    std::any reply;
};

// What a login has told. The player reads it on the home screen: until that has asked for the results of the
// championship, which it tells after it, the next login tells it again.
struct LoginNews {
    game::List<game::LoginBonusData> bonuses = game::Empty;
    int daysAway = 0;
};

// What a world remembers when it is stopped and started again.
struct WorldState : game::DataBasis {
    game::List<Club> clubs = game::Empty;
    game::List<Friendship> friendships = game::Empty;
    game::List<game::Text> raised = game::Empty;  // a master table for each new version it got by command
    game::List<BundleRelease> releases = game::Empty;
    game::List<StoreReceipt> receipts = game::Empty;
    std::int64_t season_start = 0;  // of the first season of the championship
    game::Text store_key;           // signs what the platform's store sells
    game::Text social_account;      // the player's: who names it gets the club that is linked to it
    int next_user_id = 1001;

    RECORD(WorldState, clubs, friendships, raised, releases, receipts, season_start, store_key,
           social_account, next_user_id)
};

// The state of the sample world: its clubs, who is logged in, and the versions of its master tables. Only one
// thread at a time may use it, and only while it reads the world's tables.
class World {
public:
    // Continues what the file holds; without a name nothing is kept.
    explicit World(std::string saveFile = "");
    ~World();

    bool Save();         // false, with a line in the terminal, when it could not be kept
    bool IsNew() const;  // no device has a club here

    game::MasterTableSet& Tables() { return *tables; }

    std::shared_ptr<Club> FindByDevice(std::string_view device) const;
    std::shared_ptr<Club> FindByFacebook(std::string_view account) const;
    std::shared_ptr<Club> FindBySession(std::string_view session) const;
    std::shared_ptr<Club> Find(int userId) const;
    const game::List<Club>& Clubs() const { return state.clubs; }

    // A new player's club, with the squad and the gifts that everybody starts with.
    std::shared_ptr<Club> Register(std::string_view device, const std::string& name, int emblem, int uniform,
                                   std::int64_t now);
    // A club that has played for a season.
    std::shared_ptr<Club> AddSampleClub(std::string_view device, std::int64_t now);
    // The device plays this club from now on, and none before.
    void Attach(Club& club, std::string_view device);
    void ForgetDevices();

    std::string LogIn(const Club& club);  // the new session; earlier ones of the club end
    void EndSessions() { sessions.clear(); }

    const game::List<Friendship>& Friendships() const { return state.friendships; }
    std::shared_ptr<Friendship> AddFriendship(int from, int to, std::int64_t now);
    void EndFriendship(const std::shared_ptr<Friendship>& friendship);

    int OwnerOfReceipt(std::string_view order) const;  // 0: nobody has handed it in
    void KeepReceipt(std::string_view order, int userId);
    const std::string& StoreKey() const { return state.store_key; }
    const std::string& SocialAccount() const { return state.social_account; }

    SeasonCalendar Calendar(std::int64_t now) const { return {state.season_start, now}; }
    SeasonCalendar CalendarOf(int season) const;  // at its end
    // Of the season that runs; the next step comes in so many minutes, or when the tables say so (0).
    void BeginStep(int step, std::int64_t now, double minutes = 0);
    void BeginNextSeason(std::int64_t now);

    struct Table {
        std::string name;
        int version;
    };
    std::vector<Table> MasterTables() const;
    int TimesRaised(std::string_view table) const;
    std::string MasterHash() const;
    bool RaiseTable(std::string_view name);
    std::vector<std::uint8_t> AssetTable() const;  // with the patches that have been released since

    std::string RandomText(std::size_t length);  // letters and digits that are hard to mistake
    int Random(int from, int to);                // both possible

    std::mt19937& Generator() { return random; }

    std::map<int, PendingMatch> pendingMatches;  // by club
    std::map<int, int> nextOpponents;            // by club: whom it meets by chance, until it has
    std::map<int, LoginNews> untoldLogins;       // by club
    bool isNewToKeep = false;                    // something has happened while a request only asked
    MatchWishes nextMatch;
    SeasonWishes season;
    std::int64_t endOfDayOffers = 0;  // of what the shop sells for a day, when it is to be early
    std::vector<int> nextDraw;        // footballers and items that come next, whatever the chances
    std::int64_t recruitsEnd = 0;     // of all campaigns; 0: not for years
    bool areRecruitsOver = false;     // there is none any more
    bool isEveryDeviceKnown = false;  // one that nobody plays on gets a club that has played for a season
    std::string sampleChangeId, sampleChangePassword;  // bring such a club to any device
    int warningLevel = 0;                              // 1 or 2: every login brings a notice

private:
    void Open();  // the saved world, or a new one
    std::shared_ptr<Club> AddClub(const std::string& name, int emblem, int uniform, std::int64_t now);
    void AddOtherClubs(std::int64_t now);
    bool ReadSaved();
    void ReleaseNewBundles(bool isNew);

    std::string saveFile;
    std::unique_ptr<game::MasterTableSet> tables;
    WorldState state;
    std::map<std::string, int, std::less<>> sessions;  // the clubs' numbers
    std::mt19937 random;
};

}  // namespace sample
