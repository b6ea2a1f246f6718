#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// What a generator of the tables' code reads from the scene that holds this; the game itself doesn't.
struct OutputCS : engine::Component {
    std::vector<std::string> TempleteKey;
    std::string ScriptPath = "Assets/", TempletePath = "MasterData/keytemplete";

    BOOST_DESCRIBE_CLASS(OutputCS, (engine::Component), (TempleteKey, ScriptPath, TempletePath), (), ())
};

}  // namespace game
