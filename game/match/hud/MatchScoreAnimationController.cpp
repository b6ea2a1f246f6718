/*
 * Plays the score animation for one side and lights that side's emblem until it ends. Play starts
 * it; OnFrame then polls it and calls UpdateScore once per goal.
 */
#include "game/match/hud/MatchScoreAnimationController.h"

#include "engine/core/Register.h"

namespace game {

void MatchScoreAnimationController::Play(bool isHome) {
    // A marker left active by the previous goal would make OnFrame update the score too early.
    HomeScoreChangeObject->SetActive(false);
    AwayScoreChangeObject->SetActive(false);
    if (isHome) {
        HomeScoreAnimation->Play("MatchScoreHome");
        HomeEmblemView->EffectEnabled(true);
    } else {
        AwayScoreAnimation->Play("MatchScoreAway");
        AwayEmblemView->EffectEnabled(true);
    }
    IsScoreUpdate = false;
}

void MatchScoreAnimationController::OnFrame() {
    if (!HomeScoreAnimation->IsPlaying()) HomeEmblemView->EffectEnabled(false);
    if (!AwayScoreAnimation->IsPlaying()) AwayEmblemView->EffectEnabled(false);

    // The animation activates one of these objects at the moment when the displayed score must change.
    const bool isChangeDue = HomeScoreChangeObject->ActiveSelf() || AwayScoreChangeObject->ActiveSelf();
    // The marker can stay active for many frames; the flag limits the update to the first.
    if (isChangeDue && !IsScoreUpdate) {
        UpdateScore();
        IsScoreUpdate = true;
    }
}

REGISTER_COMPONENT(MatchScoreAnimationController)

}  // namespace game
