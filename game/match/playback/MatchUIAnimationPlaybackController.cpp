#include "game/match/playback/MatchUIAnimationPlaybackController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using Type = MatchUIAnimationType;

void MatchUIAnimationPlaybackController::Initialze(
    const std::vector<MatchPatternUIAnimationData>* animationDatas) {
    AnimationDatas.clear();
    PlayCount = 0;
    if (!animationDatas) return;
    AnimationDatas = *animationDatas;
    PlayCount = static_cast<int>(AnimationDatas.size());

    // Only the first shot of a scene opens panels by default.
    auto& manager = MatchManager();
    if (manager.IsAnimationInitialized) return;
    manager.IsAnimationInitialized = true;
    PlayDefaultCues(AnimationDatas);
}

// Opens the panels for the duel and the skill, unless the shot has its own cues for them.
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

// Starts the animations that are due. PlayCount is the number of those still to come.
void MatchUIAnimationPlaybackController::Update() {
    for (MatchPatternUIAnimationData& cue : AnimationDatas) {
        if (cue.IsPlay) continue;
        cue.ElapsedTime += engine::Time::Delta();
        if (cue.ElapsedTime < cue.DelayTime) continue;
        cue.IsPlay = true;
        --PlayCount;
        UIAnimationPlay(cue.AnimationType);
    }
}

// Opens or closes the panels that belong to a cue. In the scene editor, which has no panels, only goals
// count.
void MatchUIAnimationPlaybackController::UIAnimationPlay(Type type) {
    auto& manager = MatchManager();
    if (manager.IsToolMode && type != Type::Goal) return;
    switch (type) {
        case Type::None:
        case Type::KickOff:
            break;
        case Type::Foul:
            manager.FoulCardFootballerPlay();
            break;
        case Type::Goal:
            manager.GoalPlay();
            break;
        case Type::ParameterMatch:
            manager.ParameterPlay();
            break;
        case Type::Skill:
            manager.SetAudienceAnimation(manager.IsHomeAttack(),
                                         MatchScenePlaybackManager::AudienceAnimatorType::Skill);
            manager.SkillPlay();
            break;
        case Type::SkillFinish:
            manager.SkillFinishPlay();
            manager.ParameterFinishPlay();
            break;
        case Type::GachaItem:
            manager.GachaItemUI(manager.CurrentHighLightData->GachaResultDatas.ID);
            break;
        case Type::GachaFootballer:
            manager.GachaFootballerUI(manager.CurrentHighLightData->GachaResultDatas.ID);
            break;
        case Type::CombinationSkillFootballer:
            manager.CombinationSkillFootballerPlay();
            break;
        case Type::CombinationCommentary:
            manager.CombinationSkillCommentaryPlay();
            break;
        case Type::ChangeFootballer:
            manager.ChangeFootballerPlay();
            break;
        case Type::Tactics:
            manager.TacticsChangePlay();
            break;
    }
}

}  // namespace game
