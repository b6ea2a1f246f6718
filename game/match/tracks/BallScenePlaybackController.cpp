#include "game/match/tracks/BallScenePlaybackController.h"

#include "engine/core/Register.h"

namespace game {

void BallScenePlaybackController::StartPattern(int index) {
    StopPlay();
    if (index >= 0 && index < static_cast<int>(BallPatternControllers.size()))
        CurretnPattern = &BallPatternControllers[index];
}

// Advances the ball's current movement pattern. When it ends, the next one starts in the same frame. Returns
// true if there is no next one. If its number is invalid, the ball stays where it is until the scene ends.
bool BallScenePlaybackController::RunPattern() {
    if (!CurretnPattern) return true;
    const bool hasEnded = CurretnPattern->RunPattern();
    if (!hasEnded) return false;

    const int next = CurretnPattern->NextBallPatternID;
    if (next <= 0) return true;
    if (next <= static_cast<int>(BallPatternControllers.size())) {
        const bool wasMoving = !CurretnPattern->BasePathControllers.empty();
        CurretnPattern = &BallPatternControllers[next - 1];
        CurretnPattern->RunPattern(wasMoving);
    }
    return false;
}

void BallScenePlaybackController::StopPlay() {
    CurretnPattern = nullptr;
    for (auto& pattern : BallPatternControllers) pattern.ResetPattern();
}

void BallScenePlaybackController::MirrorSetting() {
    for (auto& pattern : BallPatternControllers) pattern.MirrorSetting();
}

const BallPatternController* BallScenePlaybackController::GetPattern(std::string_view name) const {
    for (auto& pattern : BallPatternControllers)
        if (pattern.PatternName == name) return &pattern;
    return nullptr;
}

REGISTER_COMPONENT(BallScenePlaybackController)

}  // namespace game
