#pragma once
#include "engine/ui/Button.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A screen with a single button that starts a match. It is opened by links on web pages. The button starts
// the most recently selected challenge match, and is disabled if there is none.
class FriendlyMatchSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnButton(int destination);  // 1: the match

private:
    engine::Ptr<engine::Button> MatchButton;

    BOOST_DESCRIBE_CLASS(FriendlyMatchSceneController, (SceneBase), (OnButton), (), (MatchButton))
};

}  // namespace game
