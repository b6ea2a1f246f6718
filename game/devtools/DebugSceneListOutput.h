#pragma once
#include <optional>
#include <string>
#include <vector>

namespace game {

// Reads the names of the developer tools' screens from the text asset "DebugScene/DebugSceneList", which
// contains one name per line.
struct DebugSceneListOutput {
    static std::optional<std::string> ReadCSVFile();
    static std::vector<std::string> GetSceneList();
};

}  // namespace game
