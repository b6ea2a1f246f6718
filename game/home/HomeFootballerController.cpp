#include "game/home/HomeFootballerController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"

namespace game {
namespace {

// A newly selected captain moves from the entry position to the standing position. The previous captain moves
// to the exit position, further back, and fades out before he reaches the edge of the image.
constexpr glm::vec3 StandingPosition{0, 0, 0}, EntryPosition{-0.2f, 0, 0}, ExitPosition{0.5f, 0, 3};
constexpr float Yaw = 165;  // in degrees; the captain faces the viewer, slightly turned towards the panels

}  // namespace

// Loads the captain's model. If `captain` is null, loads a placeholder model.
engine::Routine HomeFootballerController::MakeFootballerModel(Footballer captain, TeamType type) {
    constexpr bool isSetBodyType = true;
    if (auto player = UserDataManager::Instance()->UserData)
        TeamManager::Instance()->ChangeUniformSet(*player, isSetBodyType);

    const auto look = FootballerAppearance::OfCaptain(captain ? *captain : UserFootballer());
    auto model = co_await FootballerModelController->Load(look, {.position = EntryPosition,
                                                                 .rotation = {0, Yaw, 0},
                                                                 .animation = "other_01_home_idle",
                                                                 .loopStep = 0.1f,
                                                                 .isLarge = true});
    if (!model) co_return;
    captains[type] = model;
    model->Object()->SetActive(false);  // until the captain is selected
}

// Shows the captain of a squad immediately. SelectCaptainModel animates the change.
void HomeFootballerController::SetCaptainModel(TeamType type) {
    for (const auto& [squadType, captain] : captains) {
        captain->Object()->SetActive(squadType == type);
        captain->transform().SetLocalPosition(StandingPosition);
    }
    currentType = selectedType = type;
}

void HomeFootballerController::SelectCaptainModel(TeamType type) {
    selectedType = type;
    if (!transition.IsRunning()) transition = StartRoutine(ChangeCaptains());
}

// Replaces the displayed captain with the selected one. If the player selects several captains during the
// animation, only the last one is displayed next.
engine::Routine HomeFootballerController::ChangeCaptains() {
    while (currentType != selectedType) {
        MoveOut(currentType);
        MoveIn(selectedType);
        currentType = selectedType;
        co_await engine::Seconds(SlideDuration);
    }
}

void HomeFootballerController::MoveOut(TeamType type) {
    auto found = captains.find(type);
    if (found == captains.end()) return;
    auto captain = found->second;
    captain->FadeTo(0, FadeDuration);
    engine::Tween::MoveLocal(
        captain->Object(), ExitPosition,
        {.seconds = SlideDuration, .onEnd = {captain, [captain] { captain->Object()->SetActive(false); }}});
}

void HomeFootballerController::MoveIn(TeamType type) {
    auto found = captains.find(type);
    if (found == captains.end()) return;
    auto captain = found->second;
    engine::Tween::StopAll(captain->Object());  // his last exit animation may still be running

    captain->Object()->SetActive(true);
    captain->transform().SetLocalPosition(EntryPosition);
    captain->FadeTo(0, 0);
    captain->FadeTo(1, FadeDuration);
    engine::Tween::MoveLocal(captain->Object(), StandingPosition,
                             {.seconds = SlideDuration, .ease = engine::Ease::SineOut});
}

REGISTER_COMPONENT(HomeFootballerController)

}  // namespace game
