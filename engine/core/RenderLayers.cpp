/*
 * Turns a layer name into its number by finding the name's zero-based line position in a content
 * text.
 */
#include "engine/core/RenderLayers.h"

#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

#include "engine/resources/Resources.h"

namespace engine {
namespace {

std::vector<std::string> ReadNames() {
    std::istringstream lines(Resources::Text("RenderLayers").value_or(""));
    // Keeps blank lines too, because skipping one would lower every later layer's number.
    std::vector<std::string> names;
    std::string name;
    while (std::getline(lines, name)) names.push_back(name);
    return names;
}

}  // namespace

int RenderLayers::Number(std::string_view name) {
    // Filled once, on the first call.
    static const std::vector<std::string> names = ReadNames();
    auto found = std::find(names.begin(), names.end(), name);
    // For a duplicate name, the lowest number wins.
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

}  // namespace engine
