#pragma once
#include "game/home/EventsSceneController.h"

namespace game {

// The entry screen of practice matches, which immediately opens the squad screen.
class SinglePracticeSceneController : public EventsSceneController {
public:
    SinglePracticeSceneController() { MatchKind = TeamType::Challenge; }
    void OnButton(int destination);  // 1: starts the match; other values do nothing

private:
    BOOST_DESCRIBE_CLASS(SinglePracticeSceneController, (EventsSceneController), (OnButton), (), ())
};

}  // namespace game
