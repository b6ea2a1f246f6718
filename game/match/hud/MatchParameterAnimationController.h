#pragma once
#include "game/match/hud/MatchParameterView.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// The duels of a match: two footballers with the abilities that face each other. The player's is on the left.
class MatchParameterAnimationController : public engine::Component {
public:
    using Info = MatchFootballerInfo;
    static constexpr float EraseAnimationWaitTime = 1;

    // What a side shows in a duel. Who is neither attacking nor facing a known ability shows none.
    static MatchParameterView::Ability AbilityOf(const MatchTurnData& turn, HighlightActionType type,
                                                 bool isAttacking);
    // The clip of a side: the higher value with skills wins, and equal ones make both lose.
    static std::string ClipOf(bool isHome, MatchParameterView::Ability own, MatchParameterView::Ability other,
                              bool isNameOnly);

    // A side without a footballer stays as it is.
    void Play(const Info* homeFootballer, const Info* awayFootballer, const MatchTurnData* turnData,
              bool isHomeAttack, HighlightActionType type, bool isNameOnly);
    void ParameterOff();
    void FinishPlay(bool isSpecialSkill);
    engine::Routine OnNameErasePlay();
    engine::Routine ErasePlay();

    bool IsPlaying = false;
    bool IsHomeAnimationPlay = false, IsAwayAnimationPlay = false;  // whom the last duel showed

    void OnCreated() override;

private:
    engine::Ptr<MatchParameterView> HomeView, AwayView;
    int playCount = 0;

    BOOST_DESCRIBE_CLASS(MatchParameterAnimationController, (engine::Component), (), (), (HomeView, AwayView))
};

}  // namespace game
