/*
 * Creates the balls and passes each request on to them, so that they share one track, pattern and
 * choice of trail. CurrentNumber affects only which ball the two getters return. Until CreateBall
 * has finished, the list is empty or incomplete, and calls reach only the balls created so far.
 */
#include "game/match/tracks/MatchBallManager.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

engine::Routine MatchBallManager::CreateBall(bool isMatch) {
    const int count = isMatch ? 1 : GachaBallCount;
    for (int i = 0; i < count; ++i) {
        auto ball = engine::Instantiate<MatchBallController>(BallTemplatePath, Object());
        if (ball) BallControllers.push_back(ball);
        // Creates at most one ball per frame, which spreads the cost of the eleven gacha balls.
        // IsBallCreate is set last, so whoever waits for it finds the balls complete and
        // initialized.
        co_await engine::NextFrame();
    }
    Initialize();
    IsBallCreate = true;
}

void MatchBallManager::Initialize() {
    for (const auto& ball : BallControllers) ball->Initialize();
}

engine::Ptr<MatchBallController> MatchBallManager::GetCurrentController() const {
    if (BallControllers.empty()) return nullptr;
    const int lastNumber = static_cast<int>(BallControllers.size()) - 1;
    // An index out of range selects the nearest ball: with 11 balls, 15 gives index 10 and -1
    // gives 0. The list can't be empty here, as the upper limit would then be -1, below the lower
    // one.
    return BallControllers[std::clamp(CurrentNumber, 0, lastNumber)];
}

engine::Ptr<engine::SceneObject> MatchBallManager::GetCurrentTransform() const {
    auto ball = GetCurrentController();
    return ball ? ball->ObjectParent() : nullptr;
}

// Resets the balls for a new scene, and hides all except the first.
void MatchBallManager::SceneStartInitialze() {
    for (std::size_t i = 0; i < BallControllers.size(); ++i) {
        auto& ball = *BallControllers[i];
        ball.Initialize();
        ball.SetColliderEnabled(false);
        ball.Rigid->UseGravity = false;
        // The first ball isn't activated here; it keeps the state it had.
        if (i > 0) ball.ObjectParent()->SetActive(false);
    }
}

void MatchBallManager::SetBallPlaybackController(const engine::Ptr<BallScenePlaybackController>& track) {
    for (const auto& ball : BallControllers) ball->BallPlaybackController = track;
}

void MatchBallManager::StartPattern(int index) {
    for (const auto& ball : BallControllers) ball->StartPattern(index);
}

void MatchBallManager::Stop() {
    for (const auto& ball : BallControllers) ball->HideTrail();
}

void MatchBallManager::StopTweens(bool runOnPlayStop) {
    for (const auto& ball : BallControllers) {
        engine::Tween::StopAll(ball->ObjectParent());
        if (runOnPlayStop) ball->IsRunOnPlay = false;
    }
}

bool MatchBallManager::IsEffectKey(const std::string& key) const {
    // The first ball can answer for all, because EffectAdd gives every ball the same key.
    return !BallControllers.empty() && BallControllers[0]->EffectList.contains(key);
}

void MatchBallManager::EffectAdd(const std::string& key) {
    // emplace leaves an existing entry alone, so a trail that has already been created isn't
    // replaced by null.
    for (const auto& ball : BallControllers) ball->EffectList.emplace(key, nullptr);
}

// Each ball needs a trail of its own, since the trail becomes a child of that ball's EffectObject.
// If creation fails, the ball keeps its previous entry and selected key.
void MatchBallManager::SetTrailEffect(const std::string& key) {
    for (const auto& ball : BallControllers)
        if (auto trail = MatchManager().CreateEffect(key)) ball->SetTrailEffect(key, trail);
}

void MatchBallManager::ChangeTrailEffect(const std::optional<std::string>& key) {
    for (const auto& ball : BallControllers) ball->ChangeTrailEffect(key);
}

REGISTER_COMPONENT(MatchBallManager)

}  // namespace game
