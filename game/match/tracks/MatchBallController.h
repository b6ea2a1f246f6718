#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/match/tracks/BallRotationController.h"
#include "game/match/tracks/BallScenePlaybackController.h"

namespace game {

// A ball of the match. It flies as the scene's ball track says, or lies where the motion of whoever has it
// wants it, and draws a trail when told to.
class MatchBallController : public engine::Component {
public:
    static constexpr float DefaultEffectWaitTime = 0.1f;
    static constexpr const char* DefaultEffectKey = "trailEffect/trailEffect_01_lv01";

    engine::Ptr<engine::SceneObject> EffectObject;  // holds the trails
    engine::Ptr<BallRotationController> RotationController;
    engine::Ptr<engine::RigidBody> Rigid;
    engine::Ptr<engine::SphereCollider> Collider;

    engine::Ptr<BallScenePlaybackController> BallPlaybackController;
    engine::Ptr<engine::SceneObject> BallLocator;  // followed while linked
    bool IsLocatorLink = false;
    bool IsOnceLocatorLink = false;  // for one frame only
    bool HasBallInPattern = false;
    bool IsRunOnPlay = false;  // moves by itself since the scene began
    float EffectWaitTime = DefaultEffectWaitTime;

    const engine::Ptr<engine::SceneObject>& ObjectParent() const { return Object(); }
    void Initialize();
    void StartPattern(int index);
    void Hold();  // it stays where others put it
    void Fly(glm::vec3 speed, bool falls, float drag);
    void Follow();  // goes to its locator
    void SetRotationEnabled(bool value) { RotationController->IsEnabled = value; }
    bool IsColliderEnabled() const { return Collider->IsEnabled(); }
    void SetColliderEnabled(bool value) { Collider->SetEnabled(value); }

    // The trail shows while it is on and one of them is chosen.
    bool EffectEnabled() const { return EffectObject->ActiveSelf(); }
    void EffectController(bool on);
    void HideTrail();
    void SetTrailEffect(const std::string& key, const engine::Ptr<engine::SceneObject>& trail);
    void ChangeTrailEffect(const std::optional<std::string>& key = std::nullopt);

    std::map<std::string, engine::Ptr<engine::SceneObject>> EffectList;

    void OnLateFrame() override;

private:
    engine::Routine Run(int index);
    engine::Routine ShowTrailLater(float seconds);

    std::string CurrentEffectKey;

    BOOST_DESCRIBE_CLASS(MatchBallController, (engine::Component),
                         (EffectObject, RotationController, Rigid, Collider), (), ())
};

}  // namespace game
