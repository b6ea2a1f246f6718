#pragma once
#include <cstdint>

#include "game/net/ProfileMessages.h"
#include "sample/server/Club.h"

namespace sample {

// Events that count towards missions.
enum class MissionEvent { Recruit, Login, PlayMatch, WinMatch, Train, SaveTeam, SpendVitality, AddFriend };

// Returns all missions with the club's progress.
game::MessageGetUserMissions::MessageReceiveData MissionsOf(Club& club, std::int64_t now);

// Adds `count` to the club's progress in all missions for this kind of event.
void AddMissionProgress(Club& club, MissionEvent event, std::int64_t now, int count = 1);

// Called for each request. The first request of a day counts as a login, because the client can stay open
// past midnight.
void AddDailyLogin(Club& club, std::int64_t now);

// Puts the rewards of completed missions into the present box. Ignores incomplete missions, and missions
// whose rewards the club has already received.
void ReceiveRewards(Club& club, const game::List<int>& missionIds, std::int64_t now);

// Gives the sample club its initial progress in the missions.
void FinishFirstMissions(Club& club, std::int64_t now);

}  // namespace sample
