#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

using GroupMatchList = MessageGetGroupMatchList::MessageReceiveData;
using TournamentMatchList = MessageGetTournamentList::MessageReceiveData;

// The next match of the player's club, as shown on the home screen and the championship screen.
struct ChampionshipNextMatch {
    MessageGetTeamInfo::CSMatchType Type = MessageGetTeamInfo::CSMatchType::GroupLeague;
    int ID = 0;
    std::shared_ptr<ChampionshipUser> Home, Away;  // null: unknown
    int HomeOver = 0, AwayOver = 0;                // power of both clubs
    std::string Title;
    Text ServerTime;       // kick-off time; empty if unknown
    bool IsFirst = false;  // first match of the league; there is no ranking yet

    // Return null if there is no next match.
    static std::shared_ptr<ChampionshipNextMatch> Of(const GroupMatchList& list);
    static std::shared_ptr<ChampionshipNextMatch> Of(const TournamentMatchList& list, int finalRound);

    std::string KickOffText() const;
    std::string RankText(const std::shared_ptr<ChampionshipUser>& club) const;  // rank in the group
    void SelectForSquadScreens() const;  // stores the match in TeamManager
};

// The match lists of the player's club for one season. Each list is fetched on first use, and null if the
// request failed. Errors are shown unless the mode is Silent.
class ChampionshipMatchLists {
public:
    explicit ChampionshipMatchLists(int seasonId, RequestMode mode = RequestMode::Foreground)
        : seasonId(seasonId), mode(mode) {}

    engine::Task<std::shared_ptr<GroupMatchList>> GroupLeague();
    engine::Task<std::shared_ptr<TournamentMatchList>> Tournament();

    bool HasFailed() const { return hasFailed; }  // true if any request has failed

    // Returns null if there is no next match. Also stores the match in TeamManager for the squad screens.
    engine::Task<std::shared_ptr<ChampionshipNextMatch>> FindNextMatch(
        std::shared_ptr<ChampionshipSeason> season, std::shared_ptr<ChampionshipUser> entry);

private:
    int seasonId;
    RequestMode mode;
    bool hasFailed = false;
    std::shared_ptr<GroupMatchList> groupLeague;
    std::shared_ptr<TournamentMatchList> tournament;
};

void ShowChampionshipSquad();  // opens the squad screen without a specific match

// Opens the squad screen for the next match, with its opponent if known. `kickOff` is in server time.
engine::Routine SetAndGoChampionshipSquadScene(std::string kickOff);

// Returns the name of a tournament round.
std::string RoundName(int round, int firstRound, int finalRound);

// Returns the club's progress in the tournament, or an empty string if none of its matches is known yet.
std::string TournamentProgress(const TournamentMatchList& list, int place, int finalRound);

// Returns the text shown instead of the tournament if the club doesn't take part in one. Beginners never do.
std::string WhyNoTournament(const std::shared_ptr<ChampionshipUser>& entry);

}  // namespace game
