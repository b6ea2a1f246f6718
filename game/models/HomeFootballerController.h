#pragma once
#include <map>

#include "engine/draw/Camera.h"
#include "game/models/FootballerModelParentController.h"
#include "game/team/TeamType.h"

namespace game {

// The captains on the home screen, one for each kind of squad, of whom one is seen. They stand between
// background and panels; their camera keeps them as large as the panels on every screen.
class HomeFootballerController : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;

    static constexpr float SlideDuration = 0.7f, FadeDuration = 0.3f;

    engine::Routine MakeFootballerModel(Footballer captain, TeamType type);
    void SetCaptainModel(TeamType type);     // at once
    void SelectCaptainModel(TeamType type);  // he comes in while the other one leaves

    void OnFrame() override { PlaceCamera(); }

private:
    engine::Routine ChangeCaptains();
    void Leave(TeamType type);
    void Come(TeamType type);
    void PlaceCamera();

    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::Camera> Camera;
    float Height = 1.63f;  // of the world, on a screen of the usual height
    float Bottom = 0.47f;  // what is seen at its lower edge
    float Side = 160;      // how far he stands left of the middle, in reference pixels

    std::map<TeamType, FootballerModelParentController::Model> captains;
    TeamType shown = TeamType::None, wanted = TeamType::None;
    engine::RoutineHandle change;

    BOOST_DESCRIBE_CLASS(HomeFootballerController, (engine::Component), (), (),
                         (FootballerModelController, Camera, Height, Bottom, Side))
};

}  // namespace game
