#pragma once
#include <map>

#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays the captain of the selected squad on the home screen, between the background and the panels. There
// is one model for each team type.
class HomeFootballerController : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    static constexpr float SlideDuration = 0.7f, FadeDuration = 0.3f;

    engine::Routine MakeFootballerModel(Footballer captain, TeamType type);
    void SetCaptainModel(TeamType type);     // without animation
    void SelectCaptainModel(TeamType type);  // replaces the current captain, with animation

private:
    engine::Routine ChangeCaptains();
    void MoveOut(TeamType type);
    void MoveIn(TeamType type);

    engine::Ptr<FootballerModelParentController> FootballerModelController;

    std::map<TeamType, FootballerModelParentController::Model> captains;
    TeamType shown = TeamType::None, wanted = TeamType::None;
    engine::RoutineHandle transition;

    BOOST_DESCRIBE_CLASS(HomeFootballerController, (engine::Component), (), (), (FootballerModelController))
};

}  // namespace game
