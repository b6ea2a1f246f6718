#pragma once
#include <boost/describe.hpp>
#include <vector>

namespace game {

// What a scene makes the panels over it show.
enum class MatchUIAnimationType {
    None,
    KickOff,
    Foul,
    Goal,
    ParameterMatch,
    Skill,
    SkillFinish,
    GachaItem,
    GachaFootballer,
    CombinationSkillFootballer,
    CombinationCommentary,
    ChangeFootballer,
    Tactics
};
BOOST_DESCRIBE_ENUM(MatchUIAnimationType, None, KickOff, Foul, Goal, ParameterMatch, Skill, SkillFinish,
                    GachaItem, GachaFootballer, CombinationSkillFootballer, CombinationCommentary,
                    ChangeFootballer, Tactics)

// One of these at a moment of its pattern.
struct MatchPatternUIAnimationData {
    float DelayTime = 0;
    MatchUIAnimationType AnimationType = MatchUIAnimationType::None;

    float ElapsedTime = 0;
    bool IsPlay = false;
};
BOOST_DESCRIBE_STRUCT(MatchPatternUIAnimationData, (), (DelayTime, AnimationType))

// Raises the panels' cues of one camera pattern. The first pattern of a scene that has a list, even an empty
// one, also opens the duel and the skill that belong to the scene.
class MatchUIAnimationPlaybackController {
public:
    void Initialze(const std::vector<MatchPatternUIAnimationData>* animationDatas);
    void Update();
    static void UIAnimationPlay(MatchUIAnimationType type);

    int PlayCount = 0;  // cues still to come

private:
    static void PlayImplied(const std::vector<MatchPatternUIAnimationData>& told);

    std::vector<MatchPatternUIAnimationData> AnimationDatas;
};

}  // namespace game
