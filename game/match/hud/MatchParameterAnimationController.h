#pragma once
#include "game/match/hud/MatchParameterView.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// Duel panels: two footballers with their competing abilities. The player's club is on the left.
class MatchParameterAnimationController : public engine::Component {
public:
    using Info = MatchFootballerInfo;
    static constexpr float EraseAnimationWaitTime = 1;

    // Returns the ability that a side uses in a duel. Its type is None if the duel type is unknown.
    static MatchParameterView::Ability AbilityOf(const MatchTurnData& turn, HighlightActionType type,
                                                 bool isAttacking);
    // Returns the name of a side's animation clip. The side with the higher value, including skills, wins. If
    // the values are equal, both sides lose.
    static std::string ClipOf(bool isHome, MatchParameterView::Ability own, MatchParameterView::Ability other,
                              bool isNameOnly);

    // If a footballer is null, his side of the panel isn't changed.
    void Play(const Info* homeFootballer, const Info* awayFootballer, const MatchTurnData* turnData,
              bool isHomeAttack, HighlightActionType type, bool isNameOnly);
    void ParameterOff();
    void FinishPlay(bool isSpecialSkill);
    engine::Routine OnNameErasePlay();
    engine::Routine ErasePlay();

    bool IsPlaying = false;
    bool IsHomeAnimationPlay = false, IsAwayAnimationPlay = false;  // sides shown in the last duel

    void OnCreated() override;

private:
    engine::Ptr<MatchParameterView> HomeView, AwayView;
    int playCount = 0;

    BOOST_DESCRIBE_CLASS(MatchParameterAnimationController, (engine::Component), (), (), (HomeView, AwayView))
};

}  // namespace game
