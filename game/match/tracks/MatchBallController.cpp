/*
 * Moves a ball in one of three ways: a pattern of the ball track that runs as a routine, a locator
 * that is followed in each late frame, or physics after Launch. BallPlaybackController must be set
 * before StartPattern, which otherwise only cancels the running routines. A trail is visible only
 * if both EffectObject and the selected trail below it are active: EffectController switches the
 * parent, ChangeTrailEffect the child.
 */
#include "game/match/tracks/MatchBallController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/match/playback/MatchScenePlaybackController.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

// Resets only the link to a footballer and the pattern flags. Running routines, the physics state
// and the trail stay as they are.
void MatchBallController::Initialize() {
    IsLocatorLink = false;
    IsOnceLocatorLink = false;
    HasBallInPattern = false;
    IsRunOnPlay = false;
    BallLocator = nullptr;
}

// Starts one of the movements (patterns) that the scene defines for the ball.
void MatchBallController::StartPattern(int index) {
    StopRoutines();  // cancels the current movement and the delayed appearance of the trail
    if (BallPlaybackController) StartRoutine(Run(index));
}

engine::Routine MatchBallController::Run(int index) {
    // This local copy keeps the movement on the track it began with, even if
    // BallPlaybackController is assigned another one between frames. The track is tested again
    // after each wait because it can be gone by then.
    engine::Ptr<BallScenePlaybackController> track = BallPlaybackController;
    track->StartPattern(index);
    while (track && !track->RunPattern()) co_await engine::NextFrame();
    if (track) track->StopPlay();
    EffectController(false);
}

void MatchBallController::StopSimulation() {
    Rigid->Velocity = glm::vec3(0);
    Rigid->IsKinematic = true;
    Rigid->UseGravity = false;
}

void MatchBallController::Launch(glm::vec3 velocity, bool hasGravity, float drag) {
    Rigid->Velocity = velocity;
    Rigid->IsKinematic = false;
    Rigid->UseGravity = hasGravity;
    Rigid->Drag = drag;
}

void MatchBallController::HideTrail() { EffectObject->SetActive(false); }

// Shows or hides the ball's trail. The trail is always visible while the gacha animation reveals an outfield
// player.
void MatchBallController::EffectController(bool on) {
    const auto& manager = MatchManager();
    const bool isGachaScene =
        manager.ScenePlaybackController && manager.ScenePlaybackController->IsGachaScene;
    const bool isOutfieldPlayer = !manager.BallEffectAlwaysOn;
    const bool isAlwaysVisible = isGachaScene && !manager.IsToolMode && isOutfieldPlayer;
    if (isAlwaysVisible) {
        EffectObject->SetActive(true);
        return;
    }

    if (!on)
        HideTrail();
    else if (EffectWaitTime > 0)
        StartRoutine(ShowTrailLater(EffectWaitTime));
    else
        EffectObject->SetActive(true);
    // A custom delay counts for one call only. For example, with EffectWaitTime = 0.5 the trail
    // appears after 0.5 s, and the next call uses 0.1 s again. The routine above has its own copy
    // of the delay, so this reset doesn't affect it.
    EffectWaitTime = DefaultEffectWaitTime;
}

engine::Routine MatchBallController::ShowTrailLater(float seconds) {
    co_await engine::Seconds(seconds);
    EffectObject->SetActive(true);
}

// Adds a trail to the ball and selects it.
void MatchBallController::SetTrailEffect(const std::string& key,
                                         const engine::Ptr<engine::SceneObject>& trail) {
    trail->SetParent(EffectObject);
    trail->transform.SetLocalScale(1);
    trail->transform.SetLocalPosition(glm::vec3(0));
    trail->transform.SetLocalRotation({1, 0, 0, 0});
    // The new trail stays hidden, although its key is now the selected one, until
    // ChangeTrailEffect activates it.
    trail->SetActive(false);
    EffectList[key] = trail;
    CurrentEffectKey = key;
}

// Selects the trail that is visible while trails are shown.
void MatchBallController::ChangeTrailEffect(const std::optional<std::string>& key) {
    const auto previous = EffectList.find(CurrentEffectKey);
    if (previous != EffectList.end() && previous->second) previous->second->SetActive(false);

    CurrentEffectKey = key.value_or(DefaultEffectKey);
    const auto current = EffectList.find(CurrentEffectKey);
    // An unknown key is logged, while a key with a null trail is accepted silently. In both cases
    // no trail replaces the previous one, which is already hidden.
    if (current == EffectList.end())
        Debug::LogError("Ball Effect CurrentEffectKey = ", CurrentEffectKey);
    else if (current->second)
        current->second->SetActive(true);
}

void MatchBallController::Follow() {
    if (!IsLocatorLink || !BallLocator) return;
    glm::vec3 position = BallLocator->transform.Position();
    // A locator below BallMinHeight, such as a joint close to the ground, doesn't pull the ball
    // down with it.
    position.y = std::max(position.y, BallPatternController::BallMinHeight);
    Object()->transform.SetLocalPosition(position);
}

void MatchBallController::OnLateFrame() {
    Follow();
    // Must come after Follow, so that the ball still takes the locator's position once.
    // IsOnceLocatorLink stays set until Initialize, so a later link also lasts for one frame.
    if (IsOnceLocatorLink && BallLocator) IsLocatorLink = false;
}

REGISTER_COMPONENT(MatchBallController)

}  // namespace game
