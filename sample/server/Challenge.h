#pragma once
#include <vector>

#include "sample/server/Club.h"

namespace sample {

class World;

// Unlocks the stages and matches of the challenge mode that the club has reached by its victories.
void UpdateChallenge(Club& club);

// Complete challenge stages for a club that starts with a history: the first ones, or all ordinary ones.
void FinishFirstStages(Club& club);
void FinishOrdinaryStages(Club& club);

// The first unlocked match of the ordinary stages that isn't won yet; null if all are won.
std::shared_ptr<game::UserChallengeMatch> NextChallengeMatch(Club& club);

// The reward ids that the club has earned: one for each completed stage and difficulty, and one for each
// special match won.
std::vector<int> EarnedRewards(const Club& club);

int OpponentPower(int challengeMatchId);

// Discards a match that was started but never finished, and refunds its vitality. Must be called at login and
// before another match starts.
void DiscardUnfinishedMatch(World& world, Club& club);

}  // namespace sample
