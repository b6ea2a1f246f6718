/*
 * Counts the highlights, starts the clock clip once the introductory ones are over, and closes it
 * by timer or by an earlier FinishPlay.
 */
#include "game/match/hud/MatchClockAnimationController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

void MatchClockAnimationController::Play() {
    ++PlayCount;
    // Calls 1 and 2 stop here and call 3 is the first to play. A call while the clock is showing
    // is counted but doesn't restart the timer.
    if (PlayCount <= NotPlayNum || IsPlaying) return;
    ClockAnimation->Play("MatchClock");
    IsPlaying = true;
    PlayTime = 0;
}

void MatchClockAnimationController::FinishPlay() {
    if (!IsPlaying) return;
    IsPlaying = false;
    ClockAnimation->Play("MatchClockFinish");
}

void MatchClockAnimationController::OnFrame() {
    if (!IsPlaying) return;
    PlayTime += engine::Time::Delta();
    if (PlayTime >= AnimationEndTime) FinishPlay();
}

REGISTER_COMPONENT(MatchClockAnimationController)

}  // namespace game
