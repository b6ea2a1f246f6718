#include "sample/server/Challenge.h"

#include <algorithm>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/net/ChallengeTypes.h"
#include "sample/competitions/ComputerTeams.h"
#include "sample/server/World.h"

namespace sample {

using namespace game;

namespace {

enum State { New = 0, Release = 1, Cleared = 2, Unopened = 3 };
enum Rank { Normal = 1, Hard = 2 };

template <class T>
T* Find(const List<T>& list, int T::*key, int id) {
    auto found = std::ranges::find_if(list, [&](const auto& entry) { return (*entry).*key == id; });
    return found == list.end() ? nullptr : found->get();
}

bool IsWon(const Club& club, int matchId) {
    auto* match = Find(club.challenge_matches, &UserChallengeMatch::challenge_match_id, matchId);
    return match && match->state == Cleared;
}

// Unlocks a stage's matches of one difficulty, up to the first one that the club hasn't won yet. `matches`
// contains the ids of all these matches. Returns whether the stage is new, started or completed at this
// difficulty.
int OpenMatches(Club& club, const std::vector<int>& matches) {
    int played = 0, won = 0;
    for (int id : matches) {
        auto* match = Find(club.challenge_matches, &UserChallengeMatch::challenge_match_id, id);
        if (!match) {
            auto opened = std::make_shared<UserChallengeMatch>();
            opened->user_id = club.Id();
            opened->challenge_match_id = id;
            opened->state = New;
            club.challenge_matches.push_back(opened);
            match = opened.get();
        }
        played += match->state != New;
        won += match->state == Cleared;
        if (match->state != Cleared) break;
    }
    return won == std::ssize(matches) ? Cleared : played ? Release : New;
}

}  // namespace

// Winning all normal matches of a stage unlocks its hard matches and the next stage. Special stages are
// always unlocked.
void UpdateChallenge(Club& club) {
    const auto matches = ChallengeMatchDatabase::GetAll();
    std::erase_if(club.challenge_matches, [](const auto& match) { return match->state == Unopened; });
    bool isOpen = true;
    for (const auto& row : ChallengeStageDatabase::GetAll()) {
        bool isSpecial = row.Id >= SpecialStageBaseId;
        auto matchesOfRank = [&](int rank) {
            std::vector<int> ids;
            for (const auto& match : matches)
                if (match.ChallengeStageId == row.Id && (isSpecial || match.Rank == rank))
                    ids.push_back(match.Id);
            return ids;
        };
        auto* stage = Find(club.challenge_stages, &UserChallengeStage::challenge_stage_id, row.Id);
        if (!stage) {
            auto added = std::make_shared<UserChallengeStage>();
            added->user_id = club.Id();
            added->challenge_stage_id = row.Id;
            club.challenge_stages.push_back(added);
            stage = added.get();
        }
        stage->state_normal = isOpen || isSpecial ? OpenMatches(club, matchesOfRank(Normal)) : Unopened;
        bool isHardOpen = !isSpecial && stage->state_normal == Cleared;
        stage->state_hard = isHardOpen ? OpenMatches(club, matchesOfRank(Hard)) : Unopened;
        if (!isSpecial) isOpen = stage->state_normal == Cleared;
    }
    std::ranges::stable_sort(club.challenge_matches, {},
                             [](const auto& match) { return match->challenge_match_id; });
}

namespace {

void Win(Club& club, int stage, int rank, int count, int missions) {
    UpdateChallenge(club);
    for (const auto& row : ChallengeMatchDatabase::GetAll()) {
        if (row.ChallengeStageId != stage || row.Rank != rank || row.MatchNo > count) continue;
        UpdateChallenge(club);
        auto* match = Find(club.challenge_matches, &UserChallengeMatch::challenge_match_id, row.Id);
        match->state = Cleared;
        match->mission_1_state = 1;
        match->mission_2_state = missions > 1;
        match->mission_3_state = missions > 2;
    }
}

}  // namespace

// Completes the first two stages with all bonus tasks, the third one at normal difficulty, and two matches of
// the fourth one.
void FinishFirstStages(Club& club) {
    for (int stage : {1, 2})
        for (int rank : {Normal, Hard}) Win(club, stage, rank, 9, 3);
    Win(club, 3, Normal, 9, 2);
    Win(club, 4, Normal, 2, 2);
    Win(club, 4, Normal, 1, 3);
}

void FinishOrdinaryStages(Club& club) {
    for (const auto& stage : ChallengeStageDatabase::GetAll())
        if (stage.Id < SpecialStageBaseId)
            for (int rank : {Normal, Hard}) Win(club, stage.Id, rank, 9, 3);
}

std::shared_ptr<UserChallengeMatch> NextChallengeMatch(Club& club) {
    UpdateChallenge(club);
    for (const auto& match : club.challenge_matches) {
        const ChallengeMatchMaster row = ChallengeMatchDatabase::Get(match->challenge_match_id);
        if (match->state != Cleared && row.Rank == Normal && row.ChallengeStageId < SpecialStageBaseId)
            return match;
    }
    return nullptr;
}

std::vector<int> EarnedRewards(const Club& club) {
    std::vector<int> rewards;
    for (const auto& stage : club.challenge_stages) {
        ChallengeStageMaster row = ChallengeStageDatabase::Get(stage->challenge_stage_id);
        if (row.Id >= SpecialStageBaseId) {  // in special stages, each match has its own reward
            const int rewardsOfMatches[] = {row.ClearRewardIdNormal, row.ClearRewardIdHard,
                                            row.ClearRewardIdExtreme};
            for (const auto& match : ChallengeMatchDatabase::GetAll())
                if (match.ChallengeStageId == row.Id && IsWon(club, match.Id))
                    rewards.push_back(rewardsOfMatches[match.MatchNo - 1]);
            continue;
        }
        if (stage->state_normal == Cleared) rewards.push_back(row.ClearRewardIdNormal);
        if (stage->state_hard == Cleared) rewards.push_back(row.ClearRewardIdHard);
    }
    return rewards;
}

int OpponentPower(int challengeMatchId) {
    static const Dictionary<int, int> powers = ComputerTeams::Powers();
    auto found = powers.find(ChallengeMatchDatabase::Get(challengeMatchId).ChallengeTeamId);
    return found == powers.end() ? 0 : found->second;
}

void DiscardUnfinishedMatch(World& world, Club& club) {
    auto found = world.pendingMatches.find(club.Id());
    if (found == world.pendingMatches.end() || found->second.reply.has_value()) return;
    if (found->second.kind == PendingMatch::Challenge)
        club.AddVitality(ChallengeMatchDatabase::Get(found->second.matchId).ActionPoint);
    world.pendingMatches.erase(found);
}

}  // namespace sample
