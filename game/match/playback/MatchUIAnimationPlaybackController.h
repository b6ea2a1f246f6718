#pragma once
#include <boost/describe.hpp>
#include <vector>

namespace game {

// Cues in match scenes that control the panels of the match screen.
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

// Starts an animation on the match screen, such as the one for a goal, at a given time in a camera movement.
struct MatchPatternUIAnimationData {
    float DelayTime = 0;  // seconds from the start of the camera movement to the animation
    MatchUIAnimationType AnimationType = MatchUIAnimationType::None;

    float ElapsedTime = 0;
    bool IsPlay = false;  // the animation has started
};
BOOST_DESCRIBE_STRUCT(MatchPatternUIAnimationData, (), (DelayTime, AnimationType))

// Opens and closes the panels of the match screen at the times that a camera shot specifies. The first shot
// of a scene immediately opens the panels for the duel and the skill, unless it specifies times for them.
class MatchUIAnimationPlaybackController {
public:
    void Initialze(const std::vector<MatchPatternUIAnimationData>* animationDatas);
    void Update();
    static void UIAnimationPlay(MatchUIAnimationType type);  // starts an animation immediately

    int PlayCount = 0;  // number of UI animations that haven't started yet

private:
    static void PlayDefaultCues(const std::vector<MatchPatternUIAnimationData>& cues);

    std::vector<MatchPatternUIAnimationData> AnimationDatas;
};

}  // namespace game
