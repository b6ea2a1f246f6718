#pragma once
#include <vector>

namespace content {

struct Box {
    int width, height;
    int x = 0, y = 0;
};

// Places boxes on a sheet without overlaps, keeping their order in the list; returns the sheet's sides, each
// at most `limit`. Throws when there is no room.
Box Pack(std::vector<Box>& boxes, int limit);

}  // namespace content
