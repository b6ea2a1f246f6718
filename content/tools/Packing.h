#pragma once
#include <vector>

namespace content {

struct Box {
    int width, height;
    int x = 0, y = 0;
};

// Arranges boxes in an atlas without overlap and sets their positions. Returns the size of the atlas. Throws
// an exception if the width or height of the atlas would exceed `limit`.
Box Pack(std::vector<Box>& boxes, int limit);

}  // namespace content
