#pragma once
#include "game/home/EventsSceneController.h"

namespace game {

// The door to a match for practice: leads on to the squad as soon as it is open.
class SinglePracticeSceneController : public EventsSceneController {
public:
    SinglePracticeSceneController() { MatchKind = TeamType::Challenge; }
    void OnButton(int destination);  // 1: straight to the match

private:
    BOOST_DESCRIBE_CLASS(SinglePracticeSceneController, (EventsSceneController), (OnButton), (), ())
};

}  // namespace game
