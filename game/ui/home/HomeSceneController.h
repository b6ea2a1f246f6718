#pragma once
#include "game/core/flow/SceneBase.h"

namespace game {

// The home screen, from which every other one is reached.
class HomeSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

    BOOST_DESCRIBE_CLASS(HomeSceneController, (SceneBase), (), (), ())
};

}  // namespace game
