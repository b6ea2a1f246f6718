#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

using GroupMatchList = MessageGetGroupMatchList::MessageReceiveData;
using TournamentMatchList = MessageGetTournamentList::MessageReceiveData;

// The next championship match of the player's club, as displayed on the home screen and the championship
// screen.
struct ChampionshipNextMatch {
    MessageGetTeamInfo::CSMatchType Type = MessageGetTeamInfo::CSMatchType::GroupLeague;
    int ID = 0;
    std::shared_ptr<ChampionshipUser> Home, Away;  // null if the club is unknown
    int HomeOver = 0, AwayOver = 0;                // the clubs' overall power
    std::string Title;
    Text ServerTime;       // kick-off in server time; empty if unknown
    bool IsFirst = false;  // true for the first match of the group stage

    // Returns the next match in the list, or null if all matches have been played.
    static std::shared_ptr<ChampionshipNextMatch> Of(const GroupMatchList& list);
    static std::shared_ptr<ChampionshipNextMatch> Of(const TournamentMatchList& list, int finalRound);

    std::string KickOffText() const;
    std::string RankText(const std::shared_ptr<ChampionshipUser>& club) const;
    void SelectForSquadScreens() const;  // stores the match in TeamManager, where the squad screens read it
};

// The championship matches of the player's club in one season: a list for the group stage and one for the
// tournament. Each list is fetched when it is first needed. It is null if the request failed. Errors are
// shown unless the request mode is Silent.
class ChampionshipMatchLists {
public:
    explicit ChampionshipMatchLists(int seasonId, RequestMode mode = RequestMode::Foreground)
        : seasonId(seasonId), mode(mode) {}

    engine::Task<std::shared_ptr<GroupMatchList>> GroupLeague();
    engine::Task<std::shared_ptr<TournamentMatchList>> Tournament();

    // Selects the next match for the squad screens and returns it. Returns null if there is none.
    engine::Task<std::shared_ptr<ChampionshipNextMatch>> SelectNextMatch(
        std::shared_ptr<ChampionshipSeason> season, std::shared_ptr<ChampionshipUser> entry);

    // True if the last request for the list of group matches has failed.
    bool IsGroupLeagueMissing = false;

private:
    template <class M>  // the type of the request
    engine::Task<std::shared_ptr<typename M::MessageReceiveData>> Fetch();

    int seasonId;
    RequestMode mode;
    std::shared_ptr<GroupMatchList> groupLeague;
    std::shared_ptr<TournamentMatchList> tournament;
};

void ShowChampionshipSquad();  // opens the championship squad for editing, not for a match

// Opens the squad screen to prepare for the next match, and shows the opponent there if known. `kickOff` is
// in server time.
engine::Routine SetAndGoChampionshipSquadScene(std::string kickOff);

std::string RoundName(int round, int firstRound, int finalRound);

// Returns a message that says how far the club got in the tournament. `tournamentRanking` is its final place,
// or 0 if it hasn't been eliminated. Returns an empty string if the list contains no matches.
std::string TournamentProgress(const TournamentMatchList& list, int tournamentRanking, int finalRound);

// Returns a message that explains why the club isn't playing in a tournament.
std::string NoTournamentReason(const std::shared_ptr<ChampionshipUser>& entry);

}  // namespace game
