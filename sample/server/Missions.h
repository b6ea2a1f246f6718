#pragma once
#include <cstdint>

#include "game/net/ProfileMessages.h"
#include "sample/server/Club.h"

namespace sample {

// Events that missions count.
enum class MissionEvent { Recruit, Login, PlayMatch, WinMatch, Train, SaveTeam, SpendVitality, AddFriend };

// Today's missions with the club's progress.
game::MessageGetUserMissions::MessageReceiveData MissionsOf(Club& club, std::int64_t now);

// Adds an event to the progress of all missions that count it.
void CountMissionEvent(Club& club, MissionEvent event, std::int64_t now, int count = 1);

// Counts the first request of a day as a login, because the client may stay open past midnight.
void CountLogin(Club& club, std::int64_t now);

// Resets daily missions each day, and event missions when their period is over.
void StartMissionDay(Club& club, std::int64_t now);

// Pays the rewards of those of the given missions that are completed and not yet paid.
void ReceiveRewards(Club& club, const game::List<int>& missionIds, std::int64_t now);

// Completes the first missions for a club that starts with a history.
void FinishFirstMissions(Club& club, std::int64_t now);

}  // namespace sample
