#include "game/competitions/challenge/ChallengeLists.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeMasterHelper.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

using StageData = ChallengeLists::StageData;
using MatchData = ChallengeLists::MatchData;

template <class T>
int CountTrue(const T& flags) {
    return static_cast<int>(std::count(flags.begin(), flags.end(), true));
}

// A stage is listed only if its first match in the master table has normal difficulty.
bool IsListed(int stageId, const std::vector<ChallengeMatchMaster>& matches) {
    auto first = std::ranges::find(matches, stageId, &ChallengeMatchMaster::ChallengeStageId);
    return first != matches.end() && first->Rank == static_cast<int>(ServerDifficulty::Normal);
}

}  // namespace

// Creates the list of ordinary stages. The ID of an ordinary stage is also its row number in the master
// table, starting at 1.
std::vector<StageData> ChallengeLists::CreateStageDatas(ServerDifficulty difficulty) const {
    const bool isHard = difficulty == ServerDifficulty::Hard;
    const auto rows = ChallengeStageDatabase::GetAll();
    const auto matches = ChallengeMatchDatabase::GetAll();
    std::vector<StageData> stages;
    for (auto stage = mode->user_challenge_stages.rbegin(); stage != mode->user_challenge_stages.rend();
         ++stage) {
        const int id = (*stage)->challenge_stage_id;
        if (id >= SpecialStageBaseId || !IsListed(id, matches)) continue;
        if (id < 1 || id > std::ssize(rows)) {
            Debug::LogError("id error =  ", id);
            continue;
        }
        const int state = isHard ? (*stage)->state_hard : (*stage)->state_normal;
        if (state == static_cast<int>(ServerClearState::Unopened)) continue;
        const auto& row = rows[static_cast<std::size_t>(id - 1)];
        const bool hasStarted =
            std::ranges::any_of(CreateMatchDataList(id, difficulty),
                                [](const auto& match) { return match.ClearState == ClearState::Other; });
        stages.push_back({.Id = id,
                          .Difficulty = isHard ? Difficulty::Hard : Difficulty::Normal,
                          .Name = TextOf(row.NameTk),
                          .ClearState = StateOf(id, state, hasStarted),
                          .MatchCount = row.MatchNumber});
    }
    return stages;
}

std::vector<StageData> ChallengeLists::CreateSpecialStageDatas() const {
    const auto matches = ChallengeMatchDatabase::GetAll();
    std::vector<StageData> stages;
    for (const auto& stage : mode->user_challenge_stages) {
        const int id = stage->challenge_stage_id;
        if (id < SpecialStageBaseId || !IsListed(id, matches)) continue;
        const auto row = ChallengeStageDatabase::TryGet(id);
        if (!row) {
            Debug::LogError("id error =  ", id);
            continue;
        }
        if (stage->state_normal == static_cast<int>(ServerClearState::Unopened)) continue;
        stages.push_back({.Id = id,
                          .Name = TextOf(row->NameTk),
                          .ClearState = StateOf(id, stage->state_normal, false),
                          .MatchCount = row->MatchNumber});
    }
    return stages;
}

ClearState ChallengeLists::StateOf(int stageId, int serverState, bool hasStarted) const {
    if (serverState == static_cast<int>(ServerClearState::Cleared))
        return IsMatchComplete(stageId) ? ClearState::Complete : ClearState::Cleared;
    return serverState == static_cast<int>(ServerClearState::New) && !hasStarted ? ClearState::New
                                                                                 : ClearState::Other;
}

bool ChallengeLists::IsMatchComplete(int stageId) const {
    int achieved = 0, missionCount = 0;
    for (const auto& entry : mode->user_challenge_matches) {
        const auto match = ChallengeMatchDatabase::Get(entry->challenge_match_id);
        if (match.ChallengeStageId != stageId) continue;
        achieved += CountTrue(entry->AchievedMissions());
        for (int mission : ChallengeMasterHelper::GetMissionTypes(match)) missionCount += mission > 0;
    }
    return achieved > 0 && achieved == missionCount;
}

// Creates the list of a stage's matches. For special stages, the list contains the matches of all
// difficulties.
std::vector<MatchData> ChallengeLists::CreateMatchDataList(int stageId, ServerDifficulty difficulty) const {
    std::vector<MatchData> matches;
    for (auto entry = mode->user_challenge_matches.rbegin(); entry != mode->user_challenge_matches.rend();
         ++entry) {
        const auto match = ChallengeMatchDatabase::Get((*entry)->challenge_match_id);
        const bool hasDifficulty =
            difficulty == ServerDifficulty::Sp || match.Rank == static_cast<int>(difficulty);
        if (match.ChallengeStageId == stageId && hasDifficulty)
            matches.push_back(MakeMatchData(*entry, match, difficulty));
    }
    return matches;
}

MatchData ChallengeLists::MakeMatchData(const std::shared_ptr<UserChallengeMatch>& entry,
                                        const ChallengeMatchMaster& match,
                                        ServerDifficulty difficulty) const {
    const auto power = mode->ovr_map.find(match.Id);
    const auto achieved = entry->AchievedMissions();
    MatchData data{.Id = match.Id,
                   .Number = match.MatchNo,
                   .StageId = match.ChallengeStageId,
                   .Name = TextOf(match.NameTk),
                   .Difficulty = static_cast<Difficulty>(static_cast<int>(difficulty) - 1),
                   .Ovr = power == mode->ovr_map.end() ? 0 : power->second,
                   .UseActionPoint = match.ActionPoint,
                   .AchieveNum = CountTrue(achieved),
                   .UserChallengeMatchData = entry};
    if (entry->state == static_cast<int>(ServerClearState::New))
        data.ClearState = ClearState::New;
    else if (entry->state == static_cast<int>(ServerClearState::Cleared))
        data.ClearState = data.AchieveNum == 3 ? ClearState::Complete : ClearState::Cleared;
    const auto missions = ChallengeMasterHelper::GetMissionTypes(match);
    for (std::size_t i = 0; i < achieved.size(); ++i)
        if (missions[i] > 0)
            data.BonusDataList[i] = {
                achieved[i], ChallengeMasterHelper().GetMatchMissionName(match, static_cast<int>(i) + 1)};
    data.MatchDatailData = {.AwayName = TextOf(match.TeamNameTk),
                            .HomeOVR = mode->user_ovr,
                            .AwayOVR = data.Ovr,
                            .AwayEmblemId = match.EmblemId,
                            .ExpFootballer = match.Exp,
                            .ExpClub = match.UserExp};
    if (const auto& club = UserDataManager::Instance()->UserData) {
        data.MatchDatailData.HomeName = club->name;
        data.MatchDatailData.HomeEmblemId = ItemDatabaseExtention::GetUserDataEmblemId(*club);
    }
    return data;
}

List<RewardMasterData> ChallengeLists::RewardsOf(int rewardId) {
    List<RewardMasterData> rewards = Empty;
    for (const auto& reward : GameManager::Instance()->RewardMasterDatas)
        if (reward->reward_id == rewardId) rewards.push_back(reward);
    return rewards;
}

}  // namespace game
