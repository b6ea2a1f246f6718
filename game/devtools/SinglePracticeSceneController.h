#pragma once
#include "game/home/EventsSceneController.h"

namespace game {

// A debug screen that starts a practice match. It immediately opens the squad screen to prepare for the
// match.
class SinglePracticeSceneController : public EventsSceneController {
public:
    SinglePracticeSceneController() { MatchKind = TeamType::Challenge; }

private:
    BOOST_DESCRIBE_CLASS(SinglePracticeSceneController, (EventsSceneController), (), (), ())
};

}  // namespace game
