#include "game/match/playback/GoalNet.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/match/playback/MatchScenePlaybackManager.h"
#include "game/match/tracks/MatchBallController.h"

namespace game {
namespace {

// Dimensions of the goal, in metres. The ball hits the net when it is `netDepth` behind the goal line.
constexpr float halfGoalWidth = 3.1f, goalHeight = 2.5f, netDepth = 0.9f;
constexpr float maxBallDepth = 3;  // a ball further behind the goal line is no longer in the goal

// The damped oscillation of the net after a hit. Its amplitude decreases with the distance from the ball.
constexpr float amplitude = 0.6f, damping = 4, frequency = 14, swingSeconds = 1.6f;
constexpr float hitRadius = 0.9f;
constexpr glm::vec3 swingDirection(0, 0.15f, 1);

constexpr const char* effectPath = "Match/Effects/netEffect/netEffect_01";
constexpr float effectScale = 0.6f;

}  // namespace

// Creates a copy of the mesh for this net, because both goals share the original.
void GoalNet::CopyMesh() {
    auto object = Object()->Find("net");
    net = object ? object->Get<engine::MeshRenderer>() : nullptr;
    if (!net) return;
    auto mesh = std::make_shared<engine::Mesh>(*net->Mesh);
    mesh->gpuResource = nullptr;
    net->Mesh = mesh;
    restVertices = mesh->vertices;
}

// Makes the net bulge when the ball reaches it.
void GoalNet::OnLateFrame() {
    if (!net) CopyMesh();
    const auto& ball = MatchManager().BallController;
    if (!net || !ball) return;

    const glm::vec3 position = transform().ToLocal(ball->transform().Position());
    const bool isInside =
        std::abs(position.x) < halfGoalWidth && position.y < goalHeight && position.z < maxBallDepth;
    const bool hasReachedNet = isInside && lastDepth < netDepth && position.z >= netDepth;
    if (hasReachedNet && ball->ObjectParent()->ActiveInHierarchy()) Hit(position);
    lastDepth = isInside ? position.z : 0;

    if (secondsSinceHit >= 0) Swing(engine::Time::Delta());
}

void GoalNet::Hit(glm::vec3 position) {
    hitPosition = position;
    secondsSinceHit = 0;

    const auto effect = engine::Instantiate(effectPath, Object());
    if (!effect) return;
    effect->transform.SetLocalPosition(position);
    effect->transform.SetLocalScale(effectScale);
    engine::Destroy(lastEffect);
    lastEffect = effect;
}

// Displaces the vertices around the point of impact. The effect decreases with distance and time.
void GoalNet::Swing(float seconds) {
    secondsSinceHit += seconds;
    float strength = amplitude * std::exp(-damping * secondsSinceHit) * std::cos(frequency * secondsSinceHit);
    if (secondsSinceHit > swingSeconds) {
        strength = 0;
        secondsSinceHit = -1;
    }

    auto& vertices = net->Mesh->vertices;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const glm::vec3 restPosition = restVertices[i].position;
        const float distance = glm::distance(restPosition, hitPosition) / hitRadius;
        vertices[i].position = restPosition + swingDirection * (strength * std::exp(-distance * distance));
    }
    ++net->Mesh->version;
}

REGISTER_COMPONENT(GoalNet)

}  // namespace game
