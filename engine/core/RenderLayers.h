#pragma once
#include <string_view>

namespace engine {

// The render layers, numbered 0 to 31. The content file "RenderLayers" lists their names in this order, one
// per line. Each scene object is on one layer; each camera renders a set of layers.
struct RenderLayers {
    static int Number(std::string_view name);  // returns -1 if there is no layer of this name
};

}  // namespace engine
