#pragma once
#include "engine/ui/Button.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// One button that leads to a match, for links of web pages. The match is the challenge match that was chosen
// last; without one the button takes no taps.
class FriendlyMatchSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    void OnButton(int destination);  // 1: the match

private:
    engine::Ptr<engine::Button> MatchButton;

    BOOST_DESCRIBE_CLASS(FriendlyMatchSceneController, (SceneBase), (OnButton), (), (MatchButton))
};

}  // namespace game
