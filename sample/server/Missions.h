#pragma once
#include <cstdint>

#include "game/net/ProfileMessages.h"
#include "sample/server/Club.h"

namespace sample {

// What missions count.
enum class Deed { Recruit, Login, PlayMatch, WinMatch, Train, SaveTeam, SpendVitality, AddFriend };

// The missions of today, and how far the club has come with them.
game::MessageGetUserMissions::MessageReceiveData MissionsOf(Club& club, std::int64_t now);

// Counts a deed for all missions that ask for it.
void CountDeed(Club& club, Deed deed, std::int64_t now, int count = 1);

// The login of that day: the first request counts, as a game may stay open past midnight.
void CountLogin(Club& club, std::int64_t now);

// Daily missions begin anew each day, events when their time is over.
void StartMissionDay(Club& club, std::int64_t now);

// Hands over the rewards of the missions that are achieved and not yet paid, out of those.
void ReceiveRewards(Club& club, const game::List<int>& missionIds, std::int64_t now);

// For a club that exists for a while.
void FinishFirstMissions(Club& club, std::int64_t now);

}  // namespace sample
