#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Settings of a separate tool that generates code for the master tables and reads them from the scene file.
// The game itself doesn't use them.
struct OutputCS : engine::Component {
    std::vector<std::string> TempleteKey;
    std::string ScriptPath = "Assets/", TempletePath = "MasterData/keytemplete";

    BOOST_DESCRIBE_CLASS(OutputCS, (engine::Component), (TempleteKey, ScriptPath, TempletePath), (), ())
};

}  // namespace game
