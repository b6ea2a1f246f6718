#include "game/home/HomeFootballerController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

// He has faded before he reaches the edge of his picture, and leaves behind the back of who comes.
constexpr glm::vec3 Place{0, 0, 0}, ComingFrom{-0.2f, 0, 0}, LeavingTo{0.5f, 0, 3};
constexpr float Turned = 165;  // he faces the player, a little towards the panels

}  // namespace

// As a field player, also when he is a goalkeeper. A squad without a captain has the stand-in.
engine::Routine HomeFootballerController::MakeFootballerModel(Footballer captain, TeamType type) {
    if (auto player = UserDataManager::Instance()->UserData)
        TeamManager::Instance()->ChangeUniformSet(*player, true);
    auto look = FootballerLook::InUserKit(captain ? captain->footballer_id : 0, false, true);
    if (captain) look.equipmentID = FootballerLook::EquipmentOf(*captain);
    auto model = co_await FootballerModelController->Load(look, {.position = ComingFrom,
                                                                 .rotation = {0, Turned, 0},
                                                                 .animation = "other_01_home_idle",
                                                                 .loopStep = 0.1f});
    if (!model) co_return;
    captains[type] = model;
    model->Object()->SetActive(false);
}

void HomeFootballerController::SetCaptainModel(TeamType type) {
    for (const auto& [kind, captain] : captains) {
        captain->Object()->SetActive(kind == type);
        captain->transform().SetLocalPosition(Place);
    }
    shown = wanted = type;
}

void HomeFootballerController::SelectCaptainModel(TeamType type) {
    wanted = type;
    if (!change.IsRunning()) change = StartRoutine(ChangeCaptains());
}

// One change after the other; whoever was only passed by doesn't come.
engine::Routine HomeFootballerController::ChangeCaptains() {
    while (shown != wanted) {
        Leave(std::exchange(shown, wanted));
        Come(wanted);
        co_await engine::Seconds(SlideDuration);
    }
}

void HomeFootballerController::Leave(TeamType type) {
    auto found = captains.find(type);
    if (found == captains.end()) return;
    auto captain = found->second;
    captain->FadeTo(0, FadeDuration);
    engine::Tween::MoveLocal(
        captain->Object(), LeavingTo,
        {.seconds = SlideDuration, .onEnd = {captain, [captain] { captain->Object()->SetActive(false); }}});
}

void HomeFootballerController::Come(TeamType type) {
    auto found = captains.find(type);
    if (found == captains.end()) return;
    auto captain = found->second;
    engine::Tween::StopAll(captain->Object());  // he may have left in this very frame
    captain->Object()->SetActive(true);
    captain->transform().SetLocalPosition(ComingFrom);
    captain->FadeTo(0, 0);
    captain->FadeTo(1, FadeDuration);
    engine::Tween::MoveLocal(captain->Object(), Place,
                             {.seconds = SlideDuration, .ease = engine::Ease::SineOut});
}

REGISTER_COMPONENT(HomeFootballerController)

}  // namespace game
