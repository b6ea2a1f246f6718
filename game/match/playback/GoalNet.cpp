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

constexpr float halfWidth = 3.1f, height = 2.5f, depth = 0.9f;  // of the room in which a ball hits the net
constexpr float swing = 1.6f;                                   // seconds
constexpr const char* effect = "Match/Effects/netEffect/netEffect_01";

}  // namespace

// A mesh of its own: the other goal's net hangs still meanwhile.
void GoalNet::TakeNet() {
    auto object = Object()->Find("net");
    net = object ? object->Get<engine::MeshRenderer>() : nullptr;
    if (!net) return;
    auto own = std::make_shared<engine::Mesh>(*net->Mesh);
    own->onCard = nullptr;
    net->Mesh = own;
    resting = own->vertices;
}

void GoalNet::OnLateFrame() {
    if (!net) TakeNet();
    const auto& ball = MatchManager().BallController;
    if (!net || !ball) return;
    glm::vec3 place = transform().ToLocal(ball->transform().Position());
    bool isInside = std::abs(place.x) < halfWidth && place.y < height && place.z < 3;
    if (isInside && lastDepth < depth && place.z >= depth && ball->ObjectParent()->ActiveInHierarchy())
        Hit(place);
    lastDepth = isInside ? place.z : 0;
    if (since >= 0) Swing(engine::Time::Delta());
}

void GoalNet::Hit(glm::vec3 place) {
    hit = place;
    since = 0;
    if (auto light = engine::Instantiate(effect, Object())) {
        light->transform.SetLocalPosition(place);
        light->transform.SetLocalScale(0.6f);
        engine::Destroy(lastLight);
        lastLight = light;
    }
}

// Outwards, the more the nearer to the hit.
void GoalNet::Swing(float seconds) {
    since += seconds;
    float strength = 0.6f * std::exp(-4 * since) * std::cos(14 * since);
    if (since > swing) strength = 0, since = -1;
    auto& corners = net->Mesh->vertices;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        float far = glm::distance(resting[i].position, hit) / 0.9f;
        corners[i].position =
            resting[i].position + glm::vec3(0, 0.15f, 1) * (strength * std::exp(-far * far));
    }
    ++net->Mesh->version;
}

REGISTER_COMPONENT(GoalNet)

}  // namespace game
