/*
 * Keeps a captain model per team type and displays one at a time. MakeFootballerModel loads a
 * model and stores it hidden; SetCaptainModel then switches to a type at once, while
 * SelectCaptainModel slides and fades the old captain out and the new one in. Both record the type
 * in `shown`, which the next selection uses to find the captain who leaves.
 */
#include "game/models/HomeFootballerController.h"

#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "game/net/UserDataManager.h"
#include "game/team/TeamManager.h"

namespace game {
namespace {

constexpr glm::vec3 Place{0, 0, 0}, ComingFrom{-0.5f, 0, 0.5f}, LeavingTo{1, 0, 1};
constexpr float Turned = 165;  // he faces the player, a little towards the panels

}  // namespace

engine::Routine HomeFootballerController::MakeFootballerModel(Footballer captain, TeamType type) {
    if (!captain) co_return;
    // Done before OfUser, which reads the body type and the uniform and logo IDs from the team
    // manager.
    if (auto player = UserDataManager::Instance()->UserData)
        TeamManager::Instance()->ChangeUniformSet(*player, true);
    auto model = co_await FootballerModelController->Load(
        FootballerLook::OfUser(*captain, true),
        {.position = ComingFrom, .rotation = {0, Turned, 0}, .animation = "other_01_home_idle"});
    if (!model) co_return;
    captains[type] = model;
    model->Object()->SetActive(false);
}

void HomeFootballerController::SetCaptainModel(TeamType type) {
    for (const auto& [kind, captain] : captains) {
        captain->Object()->SetActive(kind == type);
        captain->transform().SetLocalPosition(Place);
    }
    shown = type;
}

void HomeFootballerController::SelectCaptainModel(TeamType type) {
    if (type == shown) return;
    if (auto leaving = captains[shown]) {
        leaving->FadeTo(0, FadeDuration);
        engine::Tween::MoveLocal(leaving->Object(), LeavingTo,
                                 {.seconds = SlideDuration,
                                  .onEnd = {leaving, [leaving] { leaving->Object()->SetActive(false); }}});
    }
    shown = type;
    auto coming = captains[type];
    if (!coming) return;
    engine::Tween::StopAll(coming->Object());  // he may still be leaving
    coming->Object()->SetActive(true);
    coming->transform().SetLocalPosition(ComingFrom);
    // A fade of zero duration sets the starting opacity, so the next fade runs from invisible to
    // opaque.
    coming->FadeTo(0, 0);
    coming->FadeTo(1, FadeDuration);
    engine::Tween::MoveLocal(coming->Object(), Place,
                             {.seconds = SlideDuration, .ease = engine::Ease::SineOut});
}

void HomeFootballerController::PlaceCamera() {
    const float units = engine::Screen::Size().y / engine::Screen::Scale() / engine::Screen::ReferenceSize.y;
    const float seen = Height * units, distance = 6;
    // Half the seen height divided by the distance is the tangent of half the angle: 12 units seen
    // from a distance of 6 give 2 * atan(1), or 90 degrees.
    Camera->FieldOfView = glm::degrees(2 * std::atan(seen / 2 / distance));
    Camera->transform().SetLocalPosition(
        {Side / engine::Screen::ReferenceSize.y * Height, Bottom + seen / 2, -distance});
}

REGISTER_COMPONENT(HomeFootballerController)

}  // namespace game
