#pragma once
#include "engine/ui/Button.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A screen with a single button that starts the most recently selected challenge match. The button is
// disabled if no match has been selected. This screen can only be opened by a link on a web page.
class FriendlyMatchSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnButton(int destination);  // destination 1 starts the match; others are ignored

private:
    engine::Ptr<engine::Button> MatchButton;

    BOOST_DESCRIBE_CLASS(FriendlyMatchSceneController, (SceneBase), (OnButton), (), (MatchButton))
};

}  // namespace game
