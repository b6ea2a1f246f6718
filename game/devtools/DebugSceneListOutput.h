#pragma once
#include <optional>
#include <string>
#include <vector>

namespace game {

// The developers' screens by name, as "DebugScene/DebugSceneList" has them, a line each.
struct DebugSceneListOutput {
    static std::optional<std::string> ReadCSVFile();
    static std::vector<std::string> GetSceneList();
};

}  // namespace game
