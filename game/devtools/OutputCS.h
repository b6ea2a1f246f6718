#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Settings for a separate tool that generates code for the master tables. The tool reads these settings from
// the scene file; the game itself doesn't use them.
struct OutputCS : engine::Component {
    std::vector<std::string> TempleteKey;
    std::string ScriptPath = "Assets/", TempletePath = "MasterData/keytemplete";

    BOOST_DESCRIBE_CLASS(OutputCS, (engine::Component), (TempleteKey, ScriptPath, TempletePath), (), ())
};

}  // namespace game
