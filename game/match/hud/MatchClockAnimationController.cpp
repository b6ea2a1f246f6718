#include "game/match/hud/MatchClockAnimationController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

void MatchClockAnimationController::Play() {
    if (++PlayCount <= NotPlayNum || IsPlaying) return;
    ClockAnimation->Play("MatchClock");
    IsPlaying = true;
    PlayTime = 0;
}

void MatchClockAnimationController::FinishPlay() {
    if (std::exchange(IsPlaying, false)) ClockAnimation->Play("MatchClockFinish");
}

void MatchClockAnimationController::OnFrame() {
    if (IsPlaying && (PlayTime += engine::Time::Delta()) >= AnimationEndTime) FinishPlay();
}

REGISTER_COMPONENT(MatchClockAnimationController)

}  // namespace game
