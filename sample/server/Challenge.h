#pragma once
#include <vector>

#include "sample/server/Club.h"

namespace sample {

class World;

// Opens the stages and matches of the challenge mode that the club's victories allow.
void UpdateChallenge(Club& club);

// What somebody has won who has played since the season began.
void FinishFirstStages(Club& club);
void FinishOrdinaryStages(Club& club);  // and who has won all of them

// The first match of the ordinary stages that is open and not won yet; null when all are won.
std::shared_ptr<game::UserChallengeMatch> NextChallengeMatch(Club& club);

// The rewards (numbers of the reward list) for what the club has won: stages, for each difficulty, and
// special matches.
std::vector<int> EarnedRewards(const Club& club);

int OpponentPower(int challengeMatchId);

// Who logs in or begins another match gets back what he has paid for one that was never finished.
void ForgetUnfinished(World& world, Club& club);

}  // namespace sample
