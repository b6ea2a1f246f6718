#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Displays two footballers side by side, one in the home kit and one in the away kit. They fade in when both
// are loaded, and are replaced when another kit is selected.
class ClubProfileSettingFootballerController : public engine::Component {
public:
    struct Wearers {
        int first = 0, second = 0;  // card IDs
        bool isCaptain = true;      // true if the first footballer is the captain
    };
    void SetUp(Wearers wearers, int uniformItemID);
    bool IsChanging() const { return change.IsRunning(); }

private:
    engine::Routine Change(Wearers wearers, int uniformItemID);
    engine::Routine Fade(float to);

    engine::Ptr<FootballerModelParentController> FootballerModelController;
    engine::Ptr<engine::CanvasGroup> ModelImage;
    engine::RoutineHandle change;

    BOOST_DESCRIBE_CLASS(ClubProfileSettingFootballerController, (engine::Component), (), (),
                         (FootballerModelController, ModelImage))
};

}  // namespace game
