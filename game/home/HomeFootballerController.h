#pragma once
#include <map>

#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays a 3D model of the captain on the home screen, between the background and the panels. Each type of
// match has its own squad and captain.
class HomeFootballerController : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    static constexpr float SlideDuration = 0.7f, FadeDuration = 0.3f;

    engine::Routine MakeFootballerModel(Footballer captain, TeamType type);
    void SetCaptainModel(TeamType type);     // shows the captain immediately, without animation
    void SelectCaptainModel(TeamType type);  // animates the change to another captain

private:
    engine::Routine ChangeCaptains();
    void MoveOut(TeamType type);
    void MoveIn(TeamType type);

    engine::Ptr<FootballerModelParentController> FootballerModelController;

    std::map<TeamType, FootballerModelParentController::Model> captains;
    TeamType currentType = TeamType::None;   // squad whose captain is displayed
    TeamType selectedType = TeamType::None;  // squad whose captain is displayed after the current transition
    engine::RoutineHandle transition;

    BOOST_DESCRIBE_CLASS(HomeFootballerController, (engine::Component), (), (), (FootballerModelController))
};

}  // namespace game
