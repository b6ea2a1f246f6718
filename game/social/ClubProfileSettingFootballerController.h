#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays two footballers side by side, one in the home kit and one in the away kit of a club. They appear
// once both 3D models have loaded, and fade when the kit changes.
class ClubProfileSettingFootballerController : public engine::Component {
public:
    struct FootballerPair {
        int first = 0, second = 0;  // card IDs; `first` wears the home kit, `second` the away kit
        bool isCaptain = true;      // true if `first` is the captain of the club
    };
    // Displays two footballers, one in the home version and one in the away version of a kit. `uniformItemID`
    // is the item ID of the kit.
    void SetUp(FootballerPair footballers, int uniformItemID);
    bool IsChanging() const { return transition.IsRunning(); }

private:
    engine::Routine ReplaceFootballers(FootballerPair footballers, int uniformItemID);
    engine::Routine FadeTo(float opacity);

    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::CanvasGroup> ModelImage;
    engine::RoutineHandle transition;

    BOOST_DESCRIBE_CLASS(ClubProfileSettingFootballerController, (engine::Component), (), (),
                         (FootballerModelController, ModelImage))
};

}  // namespace game
