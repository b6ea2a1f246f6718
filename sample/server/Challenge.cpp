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

constexpr int normalDifficulty = 1, hardDifficulty = 2;  // values in the column Rank of m_challenge_match

bool IsSpecialStage(int stageId) { return stageId >= SpecialStageBaseId; }

// Returns null if the club hasn't unlocked the match.
UserChallengeMatch* FindMatch(const Club& club, int matchId) {
    for (const auto& match : club.challenge_matches)
        if (match->challenge_match_id == matchId) return match.get();
    return nullptr;
}

bool IsWon(const Club& club, int matchId) {
    const UserChallengeMatch* match = FindMatch(club, matchId);
    return match && match->state == ChallengeState::Completed;
}

UserChallengeMatch& UnlockMatch(Club& club, int matchId) {
    if (UserChallengeMatch* match = FindMatch(club, matchId)) return *match;
    auto match = std::make_shared<UserChallengeMatch>();
    match->user_id = club.Id();
    match->challenge_match_id = matchId;
    match->state = ChallengeState::New;
    club.challenge_matches.push_back(match);
    return *match;
}

// Unlocks a stage's matches of one difficulty, up to the first one that the club hasn't won yet. Returns the
// resulting state of the stage at this difficulty: new, started or completed.
int UnlockMatches(Club& club, const std::vector<int>& matchIds) {
    bool isStarted = false;
    for (int id : matchIds) {
        const int state = UnlockMatch(club, id).state;
        isStarted |= state != ChallengeState::New;
        if (state != ChallengeState::Completed)
            return isStarted ? ChallengeState::Started : ChallengeState::New;
    }
    return ChallengeState::Completed;
}

// In special stages, each match has its own reward.
void AddSpecialStageRewards(const Club& club, const ChallengeStageMaster& stage, std::vector<int>& rewards) {
    const int matchRewards[] = {stage.ClearRewardIdNormal, stage.ClearRewardIdHard,
                                stage.ClearRewardIdExtreme};
    for (const auto& match : ChallengeMatchDatabase::GetAll())
        if (match.ChallengeStageId == stage.Id && IsWon(club, match.Id))
            rewards.push_back(matchRewards[match.MatchNo - 1]);
}

// Returns the club's record of a stage, and adds it if there is none.
UserChallengeStage& StageRecordOf(Club& club, int stageId) {
    for (const auto& stage : club.challenge_stages)
        if (stage->challenge_stage_id == stageId) return *stage;
    auto stage = std::make_shared<UserChallengeStage>();
    stage->user_id = club.Id();
    stage->challenge_stage_id = stageId;
    club.challenge_stages.push_back(stage);
    return *stage;
}

}  // namespace

// Winning all normal matches of a stage unlocks its hard matches and the next stage. Special stages are
// always unlocked, and their matches of all difficulties follow one another.
void UnlockChallengeMatches(Club& club) {
    // Some saved worlds also contain records of locked matches.
    std::erase_if(club.challenge_matches,
                  [](const auto& match) { return match->state == ChallengeState::Locked; });

    const auto allMatches = ChallengeMatchDatabase::GetAll();
    auto unlock = [&](int stageId, int difficulty) {
        std::vector<int> ids;
        for (const auto& match : allMatches)
            if (match.ChallengeStageId == stageId && (IsSpecialStage(stageId) || match.Rank == difficulty))
                ids.push_back(match.Id);
        return UnlockMatches(club, ids);
    };

    bool isPreviousStageWon = true;  // at normal difficulty
    for (const auto& row : ChallengeStageDatabase::GetAll()) {
        UserChallengeStage& stage = StageRecordOf(club, row.Id);
        if (IsSpecialStage(row.Id)) {
            stage.state_normal = unlock(row.Id, normalDifficulty);
            stage.state_hard = ChallengeState::Locked;
            continue;
        }
        stage.state_normal = isPreviousStageWon ? unlock(row.Id, normalDifficulty) : ChallengeState::Locked;
        const bool isWon = stage.state_normal == ChallengeState::Completed;
        stage.state_hard = isWon ? unlock(row.Id, hardDifficulty) : ChallengeState::Locked;
        isPreviousStageWon = isWon;
    }
    std::ranges::stable_sort(club.challenge_matches, {},
                             [](const auto& match) { return match->challenge_match_id; });
}

namespace {

constexpr int wholeStage = 9;  // no stage has more matches
constexpr int allTasks = 3;

// Wins the first matches of a stage, and fulfils the first `taskCount` of their three bonus tasks.
void WinMatches(Club& club, int stageId, int difficulty, int matchCount, int taskCount) {
    for (const auto& row : ChallengeMatchDatabase::GetAll()) {
        if (row.ChallengeStageId != stageId || row.Rank != difficulty || row.MatchNo > matchCount) continue;
        UnlockChallengeMatches(club);  // unlocks the match if the previous one has been won
        UserChallengeMatch& match = *FindMatch(club, row.Id);
        match.state = ChallengeState::Completed;
        match.mission_1_state = 1;
        match.mission_2_state = taskCount > 1;
        match.mission_3_state = taskCount > 2;
    }
}

}  // namespace

// Completes the first two stages with all bonus tasks, the third one at normal difficulty, and two matches of
// the fourth one.
void FinishFirstStages(Club& club) {
    for (int stageId : {1, 2})
        for (int difficulty : {normalDifficulty, hardDifficulty})
            WinMatches(club, stageId, difficulty, wholeStage, allTasks);
    WinMatches(club, 3, normalDifficulty, wholeStage, 2);
    WinMatches(club, 4, normalDifficulty, 2, 2);
    WinMatches(club, 4, normalDifficulty, 1, allTasks);
}

void FinishOrdinaryStages(Club& club) {
    for (const auto& stage : ChallengeStageDatabase::GetAll()) {
        if (IsSpecialStage(stage.Id)) continue;
        for (int difficulty : {normalDifficulty, hardDifficulty})
            WinMatches(club, stage.Id, difficulty, wholeStage, allTasks);
    }
}

std::shared_ptr<UserChallengeMatch> NextChallengeMatch(Club& club) {
    UnlockChallengeMatches(club);
    for (const auto& match : club.challenge_matches) {
        const ChallengeMatchMaster row = ChallengeMatchDatabase::Get(match->challenge_match_id);
        const bool isNormal = row.Rank == normalDifficulty && !IsSpecialStage(row.ChallengeStageId);
        if (isNormal && match->state != ChallengeState::Completed) return match;
    }
    return nullptr;
}

std::vector<int> EarnedRewards(const Club& club) {
    std::vector<int> rewards;
    for (const auto& stage : club.challenge_stages) {
        const ChallengeStageMaster row = ChallengeStageDatabase::Get(stage->challenge_stage_id);
        if (IsSpecialStage(row.Id)) {
            AddSpecialStageRewards(club, row, rewards);
            continue;
        }
        if (stage->state_normal == ChallengeState::Completed) rewards.push_back(row.ClearRewardIdNormal);
        if (stage->state_hard == ChallengeState::Completed) rewards.push_back(row.ClearRewardIdHard);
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
    if (found == world.pendingMatches.end()) return;

    const PendingMatch& match = found->second;
    const bool hasBeenPlayed = match.reply.has_value();
    if (hasBeenPlayed) return;
    if (match.kind == PendingMatch::Challenge)
        club.AddVitality(ChallengeMatchDatabase::Get(match.matchId).ActionPoint);
    world.pendingMatches.erase(found);
}

}  // namespace sample
