#include "game/match/hud/MatchScoreAnimationController.h"

#include "engine/core/Register.h"

namespace game {

void MatchScoreAnimationController::Play(bool isHome) {
    HomeScoreChangeObject->SetActive(false);
    AwayScoreChangeObject->SetActive(false);
    (isHome ? HomeScoreAnimation : AwayScoreAnimation)->Play(isHome ? "MatchScoreHome" : "MatchScoreAway");
    (isHome ? HomeEmblemView : AwayEmblemView)->EffectEnabled(true);
    IsScoreUpdate = false;
}

void MatchScoreAnimationController::OnFrame() {
    if (!HomeScoreAnimation->IsPlaying()) HomeEmblemView->EffectEnabled(false);
    if (!AwayScoreAnimation->IsPlaying()) AwayEmblemView->EffectEnabled(false);
    if (IsScoreUpdate || (!HomeScoreChangeObject->ActiveSelf() && !AwayScoreChangeObject->ActiveSelf()))
        return;
    UpdateScore();
    IsScoreUpdate = true;
}

REGISTER_COMPONENT(MatchScoreAnimationController)

}  // namespace game
