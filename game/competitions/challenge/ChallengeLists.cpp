/*
 * Joins the player's progress from the server's reply with the master tables. The two stage lists
 * divide the stages at SpecialStageBaseId and leave out those that are not listed, missing from
 * the table or unopened. StateOf refines the server's state of a stage by looking at its matches,
 * through HasStarted and IsMatchComplete. Each match is put together by MakeMatchData, including
 * its missions and the details for the dialog. The lists need a reply that isn't null, while
 * RewardsOf works without one.
 */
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

int CountTrue(const std::array<bool, 3>& flags) { return static_cast<int>(std::ranges::count(flags, true)); }

// A stage is listed only if its first match in the master table has normal difficulty.
bool IsListed(int stageId, const std::vector<ChallengeMatchMaster>& matches) {
    // Depends on the order of the table: a stage whose first match is a hard one is left out even
    // if normal ones follow. A stage without matches is left out too.
    const auto firstMatch = std::ranges::find(matches, stageId, &ChallengeMatchMaster::ChallengeStageId);
    return firstMatch != matches.end() && firstMatch->Rank == static_cast<int>(ServerDifficulty::Normal);
}

ClearState ClearStateOf(const UserChallengeMatch& match) {
    const auto achieved = match.AchievedMissions();
    switch (static_cast<ServerClearState>(match.state)) {
        case ServerClearState::New:
            return ClearState::New;
        case ServerClearState::Cleared:
            // All three flags must be set: two out of three still give Cleared.
            return CountTrue(achieved) == std::ssize(achieved) ? ClearState::Complete : ClearState::Cleared;
        default:
            // HasStarted searches for this value, so giving another server state its own case here
            // also changes which stages count as started.
            return ClearState::Other;
    }
}

std::array<ChallengeLists::BonusData, 3> MissionsOf(const ChallengeMatchMaster& match,
                                                    const std::array<bool, 3>& achieved) {
    const auto types = ChallengeMasterHelper::GetMissionTypes(match);
    std::array<ChallengeLists::BonusData, 3> missions;
    for (std::size_t i = 0; i < missions.size(); ++i) {
        // The slot keeps its empty description, by which ChallengeBonusInfoView knows to hide the
        // row. Skipping instead of closing the gap keeps each mission at the index of its flag.
        if (types[i] <= 0) continue;  // no mission in this slot
        // Missions are numbered from 1, so slot 0 holds mission 1.
        const int missionNo = static_cast<int>(i) + 1;
        missions[i] = {.IsAchieve = achieved[i],
                       .BonusType = ChallengeMasterHelper().GetMatchMissionName(match, missionNo)};
    }
    return missions;
}

}  // namespace

// Creates the list of ordinary stages. The ID of an ordinary stage is also its row number in the master
// table, starting at 1.
std::vector<StageData> ChallengeLists::CreateStageDatas(ServerDifficulty difficulty) const {
    const bool isHard = difficulty == ServerDifficulty::Hard;
    const auto rows = ChallengeStageDatabase::GetAll();
    const auto matches = ChallengeMatchDatabase::GetAll();

    std::vector<StageData> stages;
    const auto& progress = reply->user_challenge_stages;
    // Walking the reply backwards puts the newest stages first, which relies on the server sending
    // the oldest first.
    for (auto stage = progress.rbegin(); stage != progress.rend(); ++stage) {
        const int id = (*stage)->challenge_stage_id;
        if (id >= SpecialStageBaseId || !IsListed(id, matches)) continue;
        // Protects the access by row number below: with 20 rows, IDs 1 to 20 pass, while 21 is
        // logged and skipped.
        if (id < 1 || id > std::ssize(rows)) {
            Debug::LogError("id error =  ", id);
            continue;
        }
        // Each entry has a state per difficulty, so a stage can appear in the normal list while it
        // is still unopened, and thus absent, in the hard one.
        const int state = isHard ? (*stage)->state_hard : (*stage)->state_normal;
        if (state == static_cast<int>(ServerClearState::Unopened)) continue;

        const auto& row = rows[static_cast<std::size_t>(id - 1)];
        // Goes through the stage's matches in this difficulty only. The result matters just for
        // stages that the server reports as new.
        const bool hasStarted = HasStarted(id, difficulty);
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
    for (const auto& stage : reply->user_challenge_stages) {
        const int id = stage->challenge_stage_id;
        if (id < SpecialStageBaseId || !IsListed(id, matches)) continue;
        // Special IDs don't start at 1, so the row is looked up by ID instead of by position.
        const auto row = ChallengeStageDatabase::TryGet(id);
        if (!row) {
            Debug::LogError("id error =  ", id);
            continue;
        }
        if (stage->state_normal == static_cast<int>(ServerClearState::Unopened)) continue;

        constexpr bool hasStarted = false;  // special stages are marked as new until they are cleared
        // Difficulty is not set here; ChallengeListItem recognises a special stage by its ID.
        stages.push_back({.Id = id,
                          .Name = TextOf(row->NameTk),
                          .ClearState = StateOf(id, stage->state_normal, hasStarted),
                          .MatchCount = row->MatchNumber});
    }
    return stages;
}

// Returns true if the player has tried one of the stage's matches without winning it yet.
bool ChallengeLists::HasStarted(int stageId, ServerDifficulty difficulty) const {
    const auto matches = CreateMatchDataList(stageId, difficulty);
    return std::ranges::find(matches, ClearState::Other, &MatchData::ClearState) != matches.end();
}

ClearState ChallengeLists::StateOf(int stageId, int serverState, bool hasStarted) const {
    switch (static_cast<ServerClearState>(serverState)) {
        case ServerClearState::Cleared:
            // IsMatchComplete isn't told the difficulty, so the normal and the hard entry of a
            // stage get the same answer.
            return IsMatchComplete(stageId) ? ClearState::Complete : ClearState::Cleared;
        case ServerClearState::New:
            // The server's state alone doesn't show whether a match was tried, so a stage loses
            // its "new" mark here as soon as one was.
            return hasStarted ? ClearState::Other : ClearState::New;
        default:
            return ClearState::Other;
    }
}

bool ChallengeLists::IsMatchComplete(int stageId) const {
    // Sums over the stage's matches in the reply, whatever their difficulty. With two matches of 3
    // and 2 missions, 5 achieved missions are needed; slots without a mission don't add to
    // missionCount.
    int achievedCount = 0, missionCount = 0;
    for (const auto& entry : reply->user_challenge_matches) {
        const auto match = ChallengeMatchDatabase::Get(entry->challenge_match_id);
        if (match.ChallengeStageId != stageId) continue;
        achievedCount += CountTrue(entry->AchievedMissions());
        for (int missionType : ChallengeMasterHelper::GetMissionTypes(match))
            if (missionType > 0) ++missionCount;
    }
    // If the reply has no match of the stage, both counts are 0 and thus equal. The first
    // condition keeps such a stage from being complete.
    return achievedCount > 0 && achievedCount == missionCount;
}

// Creates the list of a stage's matches. For special stages, the list contains the matches of all
// difficulties.
std::vector<MatchData> ChallengeLists::CreateMatchDataList(int stageId, ServerDifficulty difficulty) const {
    std::vector<MatchData> matches;
    const auto& progress = reply->user_challenge_matches;
    for (auto entry = progress.rbegin(); entry != progress.rend(); ++entry) {
        const auto match = ChallengeMatchDatabase::Get((*entry)->challenge_match_id);
        // Rank holds a ServerDifficulty as a number. Sp skips the comparison, so it must only be
        // passed where matches of different ranks may be mixed.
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
    const auto achieved = entry->AchievedMissions();
    // Difficulty is taken from the list that was asked for, not from the match's Rank, so all
    // matches of a special stage get the same header. UserChallengeMatchData shares the entry with
    // the reply.
    return {.Id = match.Id,
            .Number = match.MatchNo,
            .StageId = match.ChallengeStageId,
            .Name = TextOf(match.NameTk),
            .ClearState = ClearStateOf(*entry),
            .Difficulty = ToDifficulty(difficulty),
            .Ovr = OpponentPower(reply, match.Id),
            .UseActionPoint = match.ActionPoint,
            .AchieveNum = CountTrue(achieved),
            .BonusDataList = MissionsOf(match, achieved),
            .MatchDatailData = MakeDetailData(match),
            .UserChallengeMatchData = entry};
}

ChallengeLists::MatchDetailData ChallengeLists::MakeDetailData(const ChallengeMatchMaster& match) const {
    MatchDetailData details{.AwayName = TextOf(match.TeamNameTk),
                            .HomeOVR = reply->user_ovr,
                            .AwayOVR = OpponentPower(reply, match.Id),
                            .AwayEmblemId = match.EmblemId,
                            .ExpFootballer = match.Exp,
                            .ExpClub = match.UserExp};
    // Without user data, the home club keeps an empty name and emblem ID 0.
    if (const auto& club = UserDataManager::Instance()->UserData) {
        details.HomeName = club->name;
        details.HomeEmblemId = ItemDatabaseExtention::GetUserDataEmblemId(*club);
    }
    return details;
}

int ChallengeLists::OpponentPower(const Reply& reply, int matchId) {
    // Both the row and the detail dialog get their power from here, so they show the same number
    // for a match.
    const auto power = reply->ovr_map.find(matchId);
    return power == reply->ovr_map.end() ? 0 : power->second;
}

List<RewardMasterData> ChallengeLists::RewardsOf(int rewardId) {
    // Several entries can share a reward ID, so the search goes through the whole table. An
    // unknown ID gives an empty list.
    List<RewardMasterData> rewards = Empty;
    for (const auto& reward : GameManager::Instance()->RewardMasterDatas)
        if (reward->reward_id == rewardId) rewards.push_back(reward);
    return rewards;
}

}  // namespace game
