/*
 * Loads the list of screen names as one text and splits it into lines.
 */
#include "game/devtools/DebugSceneListOutput.h"

#include <sstream>

#include "engine/resources/Resources.h"

namespace game {

std::optional<std::string> DebugSceneListOutput::ReadCSVFile() {
    return engine::Resources::Text("DebugScene/DebugSceneList");
}

std::vector<std::string> DebugSceneListOutput::GetSceneList() {
    // If the asset can't be read, the list is empty.
    std::istringstream file(ReadCSVFile().value_or(""));
    std::vector<std::string> scenes;
    // Blank lines between names are kept as empty names.
    for (std::string line; std::getline(file, line);) scenes.push_back(line);
    return scenes;
}

}  // namespace game
