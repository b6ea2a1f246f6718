#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/models/FootballerModelParentController.h"

namespace game {

// Two footballers side by side, in the home and the away kit of a club. They fade in once both stand; a new
// kit takes the place of the one before.
class ClubProfileSettingFootballerController : public engine::Component {
public:
    struct Wearers {
        int first = 0, second = 0;  // cards
        bool isCaptain = true;      // the first one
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
