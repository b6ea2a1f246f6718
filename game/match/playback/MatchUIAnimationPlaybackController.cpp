#include "game/match/playback/MatchUIAnimationPlaybackController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using Type = MatchUIAnimationType;

void MatchUIAnimationPlaybackController::Initialze(const std::vector<MatchPatternUIAnimationData>* datas) {
    AnimationDatas.clear();
    PlayCount = 0;
    if (!datas) return;
    AnimationDatas = *datas;
    PlayCount = static_cast<int>(AnimationDatas.size());

    // Only the first shot of a scene opens panels by default.
    auto& manager = MatchManager();
    if (manager.IsAnimationInitialized) return;
    manager.IsAnimationInitialized = true;
    PlayDefaultCues(AnimationDatas);
}

void MatchUIAnimationPlaybackController::PlayDefaultCues(
    const std::vector<MatchPatternUIAnimationData>& cues) {
    auto& manager = MatchManager();
    auto hasCue = [&cues](Type type) {
        return std::any_of(cues.begin(), cues.end(),
                           [type](const auto& cue) { return cue.AnimationType == type; });
    };
    const bool opensDuel = manager.IsParameterScene() && !hasCue(Type::ParameterMatch);
    const bool opensSkill = manager.IsKeyScene() && manager.IsSkillPlay() && !hasCue(Type::Skill);
    const bool opensCombination = manager.isCombineSkillPlay();
    if (opensDuel) UIAnimationPlay(Type::ParameterMatch);
    if (opensSkill) UIAnimationPlay(Type::Skill);
    if (opensCombination) UIAnimationPlay(Type::CombinationCommentary);
}

void MatchUIAnimationPlaybackController::Update() {
    for (MatchPatternUIAnimationData& data : AnimationDatas) {
        if (data.IsPlay) continue;
        data.ElapsedTime += engine::Time::Delta();
        if (data.ElapsedTime < data.DelayTime) continue;
        data.IsPlay = true;
        --PlayCount;
        UIAnimationPlay(data.AnimationType);
    }
}

void MatchUIAnimationPlaybackController::UIAnimationPlay(Type type) {
    auto& manager = MatchManager();
    if (manager.IsToolMode && type != Type::Goal) return;
    switch (type) {
        case Type::None:
        case Type::KickOff:
            return;
        case Type::Foul:
            return manager.FoulCardFootballerPlay();
        case Type::Goal:
            return manager.GoalPlay();
        case Type::ParameterMatch:
            return manager.ParameterPlay();
        case Type::Skill:
            manager.SetAudienceAnimation(manager.IsHomeAttack(),
                                         MatchScenePlaybackManager::AudienceAnimatorType::Skill);
            return manager.SkillPlay();
        case Type::SkillFinish:
            manager.SkillFinishPlay();
            return manager.ParameterFinishPlay();
        case Type::GachaItem:
            return manager.GachaItemUI(manager.CurrentHighLightData->GachaResultDatas.ID);
        case Type::GachaFootballer:
            return manager.GachaFootballerUI(manager.CurrentHighLightData->GachaResultDatas.ID);
        case Type::CombinationSkillFootballer:
            return manager.CombinationSkillFootballerPlay();
        case Type::CombinationCommentary:
            return manager.CombinationSkillCommentaryPlay();
        case Type::ChangeFootballer:
            return manager.ChangeFootballerPlay();
        case Type::Tactics:
            return manager.TacticsChangePlay();
    }
}

}  // namespace game
