#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {

using GroupMatchList = MessageGetGroupMatchList::MessageReceiveData;
using TournamentMatchList = MessageGetTournamentList::MessageReceiveData;

// The next match of the player's club, as the home screen and the championship announce it.
struct ChampionshipNextMatch {
    MessageGetTeamInfo::CSMatchType Type = MessageGetTeamInfo::CSMatchType::GroupLeague;
    int ID = 0;
    std::shared_ptr<ChampionshipUser> Home, Away;  // null: unknown
    int HomeOver = 0, AwayOver = 0;                // their power
    std::string Title;
    Text ServerTime;       // of its kick-off; empty when it isn't known
    bool IsFirst = false;  // of the league: nobody has a place yet

    // Null when there is none.
    static std::shared_ptr<ChampionshipNextMatch> Of(const GroupMatchList& list);
    static std::shared_ptr<ChampionshipNextMatch> Of(const TournamentMatchList& list, int finalRound);

    std::string KickOffText() const;
    std::string PlaceText(const std::shared_ptr<ChampionshipUser>& club) const;  // in its group
    void Remember() const;  // as the match that the squad screens prepare
};

// The matches of the player's club in one season. Each list is fetched when it is first asked for, and null
// when its request failed, which has shown its error unless it is quiet.
class ChampionshipMatchLists {
public:
    explicit ChampionshipMatchLists(int seasonId, bool isInBackground = false, bool isQuiet = false)
        : seasonId(seasonId), isInBackground(isInBackground), isQuiet(isQuiet) {}

    engine::Answer<std::shared_ptr<GroupMatchList>> GroupLeague();
    engine::Answer<std::shared_ptr<TournamentMatchList>> Tournament();

    bool HasFailed() const { return hasFailed; }  // a request has

    // Null when there is none. It is remembered for the squad screens, or the one before it forgotten.
    engine::Answer<std::shared_ptr<ChampionshipNextMatch>> FindNextMatch(
        std::shared_ptr<ChampionshipSeason> season, std::shared_ptr<ChampionshipUser> entry);

private:
    int seasonId;
    bool isInBackground, isQuiet, hasFailed = false;
    std::shared_ptr<GroupMatchList> groupLeague;
    std::shared_ptr<TournamentMatchList> tournament;
};

void ShowChampionshipSquad();  // on the squad screen, for no match in particular

// Opens the squad screen for the remembered match, with its opponent where there is one. The time is the
// server's.
engine::Routine SetAndGoChampionshipSquadScene(std::string kickOff);

// What a round of the tournament is called.
std::string RoundName(int round, int firstRound, int finalRound);

// How far the club has come in the tournament; empty before its first match is known.
std::string TournamentProgress(const TournamentMatchList& list, int place, int finalRound);

// What stands in the place of the tournament while the club plays in none: beginners never do.
std::string WhyNoTournament(const std::shared_ptr<ChampionshipUser>& entry);

}  // namespace game
