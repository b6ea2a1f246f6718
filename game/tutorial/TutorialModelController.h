#pragma once
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Two footballers who show a new player what he chooses from: one in the home kit, one in the away kit. All
// pairs are there from the start, so that another kit appears at a touch.
class TutorialModelController : public engine::Component {
public:
    engine::Routine Setup(std::vector<UniformMaster> kits);
    void SelectUniformChange(int index);

private:
    using Model = FootballerModelParentController::Model;
    using Placing = FootballerModelParentController::Placing;

    engine::Ptr<FootballerModelParentController> FootballerModelController;
    std::vector<Model> Footballer1stControllers, Footballer2ndControllers;  // by kit

    BOOST_DESCRIBE_CLASS(TutorialModelController, (engine::Component), (), (),
                         (FootballerModelController, Footballer1stControllers, Footballer2ndControllers))
};

}  // namespace game
