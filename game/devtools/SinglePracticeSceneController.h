#pragma once
#include "game/home/EventsSceneController.h"

namespace game {

// Entry point of practice matches. Opens the squad screen immediately.
class SinglePracticeSceneController : public EventsSceneController {
public:
    SinglePracticeSceneController() { MatchKind = TeamType::Challenge; }
    void OnButton(int destination);  // 1 opens the match directly

private:
    BOOST_DESCRIBE_CLASS(SinglePracticeSceneController, (EventsSceneController), (OnButton), (), ())
};

}  // namespace game
