/*
 * Assigns a footballer to a role and plays the role's actions one after another. Initialize() or
 * KeeperSetting() must choose the model index before RunPatterns() is called, because the first
 * frame of an action uses it to look up the actor. ResetPatterns() clears both the assignment and
 * the progress, so the role has to be assigned again before a replay.
 */
#include "game/match/tracks/FootballerScenePlaybackController.h"

#include "engine/core/Register.h"
#include "game/match/playback/MatchSceneData.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/tracks/MatchFootballerController.h"

namespace game {

void FootballerScenePlaybackController::Initialize(const MatchSceneData& sceneData) {
    auto& manager = MatchManager();
    // An index assigned earlier is kept; FootballerNo is only the fallback.
    if (FootballerModelIndex < 0) FootballerModelIndex = FootballerNo;
    if (manager.ScenePlaybackController && manager.ScenePlaybackController->IsGachaScene)
        UseRecruitedFootballer(sceneData);

    // Footballers without actions are initialized too, but aren't added to the list of those in
    // use.
    const bool isUsed = !FootballerPatternControllers.empty();
    manager.FootballerControllers.at(FootballerModelIndex)->PatternInitialize(isUsed);
    if (isUsed) manager.FootballerIndexList.push_back(FootballerModelIndex);
}

// In the gacha animation, the recruited footballer plays every role.
void FootballerScenePlaybackController::UseRecruitedFootballer(const MatchSceneData& sceneData) {
    const auto& actors = MatchManager().FootballerControllers;
    if (sceneData.HighlightData && !sceneData.HighlightData->Datas.empty()) {
        const auto& ids = sceneData.HighlightData->Datas[0].OffenseFootballerIDs;
        // If no footballer has the first offense ID, the index chosen before remains.
        for (std::size_t i = 0; i < actors.size(); ++i)
            if (!ids.empty() && actors[i]->Info.ID == ids[0]) FootballerModelIndex = static_cast<int>(i);
    }
    // The fallback index may exceed the number of loaded footballers, so the first one is used
    // instead.
    if (FootballerModelIndex >= static_cast<int>(actors.size())) FootballerModelIndex = 0;
}

void FootballerScenePlaybackController::KeeperSetting(bool isOffenseTeam) {
    auto& manager = MatchManager();
    const auto& player = manager.ScenePlaybackController;
    FootballerModelIndex = isOffenseTeam ? player->ChangeFootballerOffenseGoalKeeperID
                                         : player->ChangeFootballerDefenseGoalKeeperID;
    manager.FootballerControllers.at(FootballerModelIndex)->GoalKeeperPatternInitialize(IsOffenseTeam);
}

// When one step of the footballer's track ends, the next one starts in the same frame.
bool FootballerScenePlaybackController::RunPatterns() {
    const int count = static_cast<int>(FootballerPatternControllers.size());
    // The frame in which the last action ends still returns false. The end of the track is
    // reported by the next call.
    if (CurrentPatternIndex >= count) return true;
    while (CurrentPatternIndex < count) {
        const bool hasEnded = FootballerPatternControllers[CurrentPatternIndex].RunPattern(*this);
        if (!hasEnded) break;
        ++CurrentPatternIndex;
    }
    return false;
}

void FootballerScenePlaybackController::ResetPatterns() {
    // Makes the next Initialize() fall back to FootballerNo unless another footballer is assigned
    // first.
    FootballerModelIndex = -1;
    CurrentPatternIndex = 0;
    for (auto& pattern : FootballerPatternControllers) pattern.ResetPattern();
}

void FootballerScenePlaybackController::MirrorSetting() {
    for (auto& pattern : FootballerPatternControllers) pattern.MirrorSetting();
}

REGISTER_COMPONENT(FootballerScenePlaybackController)

}  // namespace game
