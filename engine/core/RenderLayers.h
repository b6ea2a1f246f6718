#pragma once
#include <string_view>

namespace engine {

// The render layers by name: the content file "RenderLayers" lists them, a line each, in the order of their
// numbers (0 to 31). Scene objects stand on one each, cameras choose several.
struct RenderLayers {
    static int Number(std::string_view name);  // -1 when there is no such layer
};

}  // namespace engine
