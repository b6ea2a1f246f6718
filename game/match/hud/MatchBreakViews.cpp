/*
 * Fills the views for half-time and the end of a match with values from the caller. Both pass the
 * score on to their ScoreView.
 */
#include "game/match/hud/MatchBreakViews.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

void MatchHalfTimeView::ViewUpdate(int homeScore, int awayScore, int homeDomination, int homeSkillCount,
                                   int awaySkillCount) {
    auto& texts = TextManager::Instance();
    ScoreView->Initialze(homeScore, awayScore);
    HomeDominationRateText->SetText(texts.GetString("COMMON_PARCENT", homeDomination));
    // Derived from the home share, so the two add up to BaseDominationRate. If that is 100, a
    // homeDomination of 60 shows 40 here and fills 0.6 of the gauge.
    AwayDominationRateText->SetText(texts.GetString("COMMON_PARCENT", BaseDominationRate - homeDomination));
    DominationGauge->SetFillAmount(static_cast<float>(homeDomination) / BaseDominationRate);
    HomeSkillCountText->SetText(std::to_string(homeSkillCount));
    AwaySkillCountText->SetText(std::to_string(awaySkillCount));
}

void MatchFinishView::Initialze(int homeScore, int awayScore, ResultType resultType) {
    ScoreView->Initialze(homeScore, awayScore);
    Result->Initialze(resultType);
    // Also called with false, which hides the rays if the view showed a win before.
    ResultRays->SetActive(resultType == ResultType::Win);
}

REGISTER_COMPONENT(MatchHalfTimeView)
REGISTER_COMPONENT(MatchFinishView)

}  // namespace game
