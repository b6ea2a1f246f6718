#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/match/tracks/BallRotationController.h"
#include "game/match/tracks/BallScenePlaybackController.h"

namespace game {

// A ball in a match scene. It follows the scene's ball track or the footballer who has it, and can leave a
// trail.
class MatchBallController : public engine::Component {
public:
    static constexpr float DefaultEffectWaitTime = 0.1f;
    static constexpr const char* DefaultEffectKey = "trailEffect/trailEffect_01_lv01";

    engine::Ptr<engine::SceneObject> EffectObject;  // parent of the trails
    engine::Ptr<BallRotationController> RotationController;
    engine::Ptr<engine::RigidBody> Rigid;
    engine::Ptr<engine::SphereCollider> Collider;

    engine::Ptr<BallScenePlaybackController> BallPlaybackController;
    engine::Ptr<engine::SceneObject> BallLocator;  // the ball follows this object if IsLocatorLink is true
    bool IsLocatorLink = false;
    bool IsOnceLocatorLink = false;  // the ball follows BallLocator for one frame only
    bool HasBallInPattern = false;   // currently not used
    bool IsRunOnPlay = false;  // until the ball's current movement ends, no footballer can take the ball
    float EffectWaitTime = DefaultEffectWaitTime;  // delay before the trail appears next time

    const engine::Ptr<engine::SceneObject>& ObjectParent() const { return Object(); }
    void Initialize();  // detaches the ball from any footballer
    void StartPattern(int index);
    void StopSimulation();  // stops the physics simulation, so the ball's position can be set
    void Launch(glm::vec3 velocity, bool hasGravity, float drag);
    void Follow();  // moves the ball to BallLocator if IsLocatorLink is true
    void SetRotationEnabled(bool value) { RotationController->IsEnabled = value; }
    bool IsColliderEnabled() const { return Collider->IsEnabled(); }
    void SetColliderEnabled(bool value) { Collider->SetEnabled(value); }

    // Trails of the ball. Only the selected one can be visible.
    void SetTrailEffect(const std::string& key, const engine::Ptr<engine::SceneObject>& trail);
    // Selects a trail that has been added with SetTrailEffect. By default, selects DefaultEffectKey.
    void ChangeTrailEffect(const std::optional<std::string>& key = std::nullopt);
    void EffectController(bool on);  // shows or hides the selected trail
    void HideTrail();                // also hides a trail that EffectController keeps visible
    bool EffectEnabled() const { return EffectObject->ActiveSelf(); }

    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectList;  // the trails by key

    void OnLateFrame() override;

private:
    engine::Routine Run(int index);
    engine::Routine ShowTrailLater(float seconds);

    std::string CurrentEffectKey;

    BOOST_DESCRIBE_CLASS(MatchBallController, (engine::Component),
                         (EffectObject, RotationController, Rigid, Collider), (), ())
};

}  // namespace game
