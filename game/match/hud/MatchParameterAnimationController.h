#pragma once
#include "game/match/hud/MatchParameterView.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// Duel panels: two footballers with their competing abilities. The player's club is on the left. `home`
// refers to the left side.
class MatchParameterAnimationController : public engine::Component {
public:
    using Info = MatchFootballerInfo;
    static constexpr float EraseAnimationWaitTime = 1;

    // Returns the ability that the attacker or the defender uses in a duel, or an ability of type None if the
    // duel type is unknown.
    static MatchParameterView::Ability AbilityOf(const MatchTurnData& turn, HighlightActionType type,
                                                 bool isAttacking);
    // Returns the name of the animation clip for one side of a duel. The side with the higher ability value,
    // including skills, wins. If the values are equal, both sides lose.
    static std::string ClipOf(bool isHome, MatchParameterView::Ability ability,
                              MatchParameterView::Ability opposingAbility, bool isNameOnly);

    // Shows a duel. If a footballer is null, the panel on that side stays as it is.
    void Play(const Info* homeFootballer, const Info* awayFootballer, const MatchTurnData* turnData,
              bool isHomeAttack, HighlightActionType type, bool isNameOnly);
    void ParameterOff();  // hides the ability values, but not the footballers
    void FinishPlay(bool isSpecialSkill);
    // Close the panels after a delay, unless another duel has started in the meantime.
    engine::Routine OnNameErasePlay();
    engine::Routine ErasePlay();

    bool IsPlaying = false;
    // Whether the last duel displayed the home side's panel and the away side's panel.
    bool IsHomeAnimationPlay = false, IsAwayAnimationPlay = false;

    void OnCreated() override;

private:
    engine::Ptr<MatchParameterView> HomeView, AwayView;
    int playCount = 0;  // number of duels shown so far

    BOOST_DESCRIBE_CLASS(MatchParameterAnimationController, (engine::Component), (), (), (HomeView, AwayView))
};

}  // namespace game
