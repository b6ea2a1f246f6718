#include "sample/server/Challenge.h"

#include <algorithm>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "sample/competitions/ComputerTeams.h"

namespace sample {

using namespace game;

namespace {

enum State { New = 0, Release = 1, Cleared = 2, Unopened = 3 };
enum Rank { Normal = 1, Hard = 2, Special = 3 };
constexpr int firstSpecialStage = 10000;

template <class T, class Key>
T& RecordOf(List<T>& list, Key T::*key, int id, int userId) {
    for (auto& entry : list)
        if ((*entry).*key == id) return *entry;
    auto entry = std::make_shared<T>();
    entry->user_id = userId;
    (*entry).*key = id;
    list.push_back(entry);
    return *entry;
}

int StateOf(const Club& club, int matchId) {
    for (const auto& match : club.challenge_matches)
        if (match->challenge_match_id == matchId) return match->state;
    return New;
}

bool IsWon(const Club& club, int stageId, int rank) {
    return std::ranges::all_of(ChallengeMatchDatabase::GetAll(), [&](const auto& match) {
        return match.ChallengeStageId != stageId || match.Rank != rank || StateOf(club, match.Id) == Cleared;
    });
}

}  // namespace

// Matches open one after another, stages as well; a stage's hard matches open when its normal ones are won.
void UpdateChallenge(Club& club) {
    bool isBeforeWon = true;
    for (const auto& row : ChallengeStageDatabase::GetAll()) {
        bool isSpecial = row.Id > firstSpecialStage;
        auto& stage =
            RecordOf(club.challenge_stages, &UserChallengeStage::challenge_stage_id, row.Id, club.Id());
        bool isOpen = isSpecial || isBeforeWon;
        bool isNormalWon = IsWon(club, row.Id, isSpecial ? Special : Normal);
        stage.state_normal = !isOpen ? Unopened : isNormalWon ? Cleared : Release;
        stage.state_hard = isSpecial || !isOpen || !isNormalWon ? Unopened
                           : IsWon(club, row.Id, Hard)          ? Cleared
                                                                : Release;
        if (!isSpecial) isBeforeWon = isNormalWon;

        for (int rank : {Normal, Hard, Special}) {
            bool isNextOpen = rank == Hard ? stage.state_hard != Unopened : isOpen;
            for (const auto& match : ChallengeMatchDatabase::GetAll()) {
                if (match.ChallengeStageId != row.Id || match.Rank != rank) continue;
                auto& record = RecordOf(club.challenge_matches, &UserChallengeMatch::challenge_match_id,
                                        match.Id, club.Id());
                if (record.state != Cleared) record.state = isNextOpen ? Release : Unopened;
                isNextOpen = record.state == Cleared;
            }
        }
    }
}

std::shared_ptr<UserChallengeMatch> NextChallengeMatch(Club& club) {
    UpdateChallenge(club);
    for (const auto& match : club.challenge_matches)
        if (match->state == Release && ChallengeMatchDatabase::Get(match->challenge_match_id).Rank == Normal)
            return match;
    return nullptr;
}

std::vector<int> ClearedStages(const Club& club) {
    std::vector<int> rewards;
    for (const auto& stage : club.challenge_stages) {
        ChallengeStageMaster row = ChallengeStageDatabase::Get(stage->challenge_stage_id);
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

}  // namespace sample
