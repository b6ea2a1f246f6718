#pragma once
#include <vector>

#include "sample/server/Club.h"

namespace sample {

class World;

// States of stages and matches in challenge mode, as the client expects them. `Started` means that the club
// has played, but not won yet.
struct ChallengeState {
    static constexpr int New = 0, Started = 1, Completed = 2, Locked = 3;
};

// Unlocks the stages and matches in challenge mode that the club has reached by winning earlier ones.
void UnlockChallengeMatches(Club& club);

// Gives the sample club its initial progress in challenge mode.
void FinishFirstStages(Club& club);
// Marks all matches in challenge mode as won, except those of the special stages.
void FinishOrdinaryStages(Club& club);

// Returns the next match of normal difficulty that the club hasn't won yet, ignoring special stages. Returns
// null if the club has won all of them.
std::shared_ptr<game::UserChallengeMatch> NextChallengeMatch(Club& club);

// Returns the reward ids that the club has earned: one for each completed stage and difficulty, and one for
// each match won in a special stage.
std::vector<int> EarnedRewards(const Club& club);

int OpponentPower(int challengeMatchId);  // total power of the computer-controlled team

// Discards a match that the client has started but never finished, and refunds the vitality that it cost.
// Must be called at login and before another match starts.
void DiscardUnfinishedMatch(World& world, Club& club);

}  // namespace sample
