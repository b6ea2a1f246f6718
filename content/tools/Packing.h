#pragma once
#include <vector>

namespace content {

struct Box {
    int width, height;
    int x = 0, y = 0;
};

// Arranges boxes on a sheet without overlaps and sets their positions, keeping the order of the list. Returns
// the size of the sheet, at most `limit` in each direction. Throws if there is not enough room.
Box Pack(std::vector<Box>& boxes, int limit);

}  // namespace content
