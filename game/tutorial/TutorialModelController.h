#pragma once
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays the kit that a new player has selected on two 3D footballers: one wears the home version, the
// other the away version. All models are loaded in advance, so the player can switch between kits without a
// delay.
class TutorialModelController : public engine::Component {
public:
    engine::Routine Setup(std::vector<UniformMaster> kits);
    void SelectUniformChange(int index);  // displays the kit at this index

private:
    using Model = FootballerModelParentController::Model;
    using Placement = FootballerModelParentController::Placement;

    engine::Ptr<FootballerModelParentController> FootballerModelController;
    // For each kit, a model of the first footballer in the home version and one of the second footballer in
    // the away version.
    std::vector<Model> Footballer1stControllers, Footballer2ndControllers;

    BOOST_DESCRIBE_CLASS(TutorialModelController, (engine::Component), (), (),
                         (FootballerModelController, Footballer1stControllers, Footballer2ndControllers))
};

}  // namespace game
