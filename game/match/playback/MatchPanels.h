#pragma once
#include <string>

#include "engine/core/Component.h"
#include "game/masterdata/match/CommentaryVariableType.h"
#include "game/masterdata/match/HighlightAction.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// Interface to the panels of the match screen, such as score, duels and commentary. Match scenes report their
// events to this interface. This base class does nothing; MatchSceneView implements the panels. The player's
// club is always on the left.
class MatchPanels : public engine::Component {
public:
    using Info = MatchFootballerInfo;

    // Shows the two footballers in a duel, with or without their abilities. Either footballer may be null.
    virtual void ParameterPlay(const Info* /*left*/, const Info* /*right*/, const MatchTurnData* /*turn*/,
                               bool /*isLeftAttack*/, HighlightActionType, bool /*isNameOnly*/) {}
    virtual void ParameterOff() {}  // hides the abilities
    // Close the panels with the footballers: immediately, or after a delay.
    virtual void ParameterFinishPlay(bool /*isSpecialSkill*/) {}
    virtual void ParameterErasePlay() {}
    virtual void NameErasePlay() {}

    // Shows the name of a skill that is used in the match.
    virtual void SkillPlay(bool /*isLeft*/, int /*skillID*/, bool /*isSpecial*/, bool /*isCombination*/) {}
    virtual void SkillFinishPlay() {}
    virtual bool IsSkillPlaying() const { return false; }

    // Substitutions and changes of tactics
    virtual void ChangePlay(const Info* /*in*/, const Info* /*out*/) {}
    virtual void ChangeFinishPlay() {}
    virtual void TacticsChangePlay(int /*fromTactics*/, int /*toTactics*/, bool /*isHome*/) {}
    virtual void TacticsErasePlay() {}

    virtual void ClockPlay() {}                   // animates the match clock
    virtual void ScorePlay(bool /*isMyGoal*/) {}  // animates the score after a goal
    virtual void HighlightGoalAnimationPlay() {}  // plays the goal animation with the new score

    // Shows a commentary line for a scene. `select` is an index into the scene's lines, or anyLine for a
    // random suitable one.
    static constexpr int anyLine = -1;
    virtual void CommentaryPlay(int /*sceneID*/, int /*select*/) {}
    virtual void SetCommentaryVariable(CommentaryVariableType, const std::string&) {}
    virtual void TutorialShow(float /*wait*/, int /*textGroupID*/) {}

    // Transition between highlights: the screen fades to black at the end of a highlight, and fades in again
    // when the next one starts.
    virtual void IntervalFadeIn() {}
    virtual engine::Routine IntervalFadeOut() { co_return; }

private:
    BOOST_DESCRIBE_CLASS(MatchPanels, (engine::Component), (), (), ())
};

}  // namespace game
