#pragma once
#include <string>

#include "engine/core/Component.h"
#include "game/masterdata/match/CommentaryVariableType.h"
#include "game/masterdata/match/HighlightAction.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// What is written and drawn over the pictures of a match. The scenes tell it what happens; the match's own
// panels derive from this, and without them nothing is shown. The player's side is always on the left.
class MatchPanels : public engine::Component {
public:
    using Info = MatchFootballerInfo;

    // Duels: two footballers with their abilities, or only their names. Either may be missing.
    virtual void ParameterPlay(const Info* /*left*/, const Info* /*right*/, const MatchTurnData* /*turn*/,
                               bool /*isLeftAttack*/, HighlightActionType, bool /*isNameOnly*/) {}
    virtual void ParameterOff() {}
    virtual void ParameterFinishPlay(bool /*isSpecialSkill*/) {}
    virtual void ParameterErasePlay() {}
    virtual void NameErasePlay() {}

    virtual void SkillPlay(bool /*isLeft*/, int /*skillID*/, bool /*isSpecial*/, bool /*isCombination*/) {}
    virtual void SkillFinishPlay() {}
    virtual bool IsSkillPlaying() const { return false; }

    virtual void ChangePlay(const Info* /*in*/, const Info* /*out*/) {}
    virtual void ChangeFinishPlay() {}
    virtual void TacticsChangePlay(int /*fromTactics*/, int /*toTactics*/, bool /*isHome*/) {}
    virtual void TacticsErasePlay() {}

    virtual void ClockPlay() {}
    virtual void ScorePlay(bool /*isMyGoal*/) {}
    virtual void HighlightGoalAnimationPlay() {}

    // A line for the scene: -1 chooses one, else the one at that place.
    virtual void CommentaryPlay(int /*sceneID*/, int /*select*/) {}
    virtual void SetCommentaryVariable(CommentaryVariableType, const std::string&) {}
    virtual void TutorialShow(float /*wait*/, int /*textGroupID*/) {}

    // Between two highlights: the picture comes up, and goes down again when another one follows.
    virtual void IntervalFadeIn() {}
    virtual engine::Routine IntervalFadeOut() { co_return; }

private:
    BOOST_DESCRIBE_CLASS(MatchPanels, (engine::Component), (), (), ())
};

}  // namespace game
