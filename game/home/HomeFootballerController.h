#pragma once
#include <map>

#include "game/masterdata/competition/TeamType.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// The captains on the home screen, one for each kind of squad, of whom one is seen. They stand between
// background and panels.
class HomeFootballerController : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    static constexpr float SlideDuration = 0.7f, FadeDuration = 0.3f;

    engine::Routine MakeFootballerModel(Footballer captain, TeamType type);
    void SetCaptainModel(TeamType type);     // at once
    void SelectCaptainModel(TeamType type);  // he comes in while the other one leaves

private:
    engine::Routine ChangeCaptains();
    void Leave(TeamType type);
    void Come(TeamType type);

    engine::Ptr<FootballerModelParentController> FootballerModelController;

    std::map<TeamType, FootballerModelParentController::Model> captains;
    TeamType shown = TeamType::None, wanted = TeamType::None;
    engine::RoutineHandle change;

    BOOST_DESCRIBE_CLASS(HomeFootballerController, (engine::Component), (), (), (FootballerModelController))
};

}  // namespace game
