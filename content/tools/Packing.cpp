#include "content/tools/Packing.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

namespace content {
namespace {

// A segment of the skyline, which is the lower outline of the boxes placed so far. The segment starts at `x`
// and ends at the next segment. `y` is its distance from the top of the atlas.
struct Segment {
    int x, y;
};

class SkylinePacker {
public:
    explicit SkylinePacker(int width) : width(width), skyline{{0, 0}} {}

    // Places a box as close to the top of the atlas as possible.
    void Place(Box& box) {
        int best = -1;
        for (std::size_t i = 0; i < skyline.size(); ++i) {
            if (skyline[i].x + box.width > width) break;
            int y = Depth(i, box.width);
            if (best >= 0 && y >= box.y) continue;
            best = int(i);
            box.x = skyline[i].x;
            box.y = y;
        }
        height = std::max(height, box.y + box.height);
        RaiseSkyline(best, box);
    }

    int height = 0;

private:
    int Depth(std::size_t first, int boxWidth) const {
        int y = 0, end = skyline[first].x + boxWidth;
        for (std::size_t i = first; i < skyline.size() && skyline[i].x < end; ++i)
            y = std::max(y, skyline[i].y);
        return y;
    }

    void RaiseSkyline(int first, const Box& box) {
        int end = box.x + box.width, lastY = 0;
        auto from = skyline.begin() + first, to = from;
        for (; to != skyline.end() && to->x < end; ++to) lastY = to->y;
        bool endsInside = to == skyline.end() ? end < width : to->x > end;
        from = skyline.erase(from, to);
        from = skyline.insert(from, {box.x, box.y + box.height});
        if (endsInside) skyline.insert(from + 1, {end, lastY});
    }

    int width;
    std::vector<Segment> skyline;
};

}  // namespace

Box Pack(std::vector<Box>& boxes, int limit) {
    std::vector<Box*> order;
    long area = 0;
    int widest = 0;
    for (Box& box : boxes) {
        order.push_back(&box);
        area += long(box.width) * box.height;
        widest = std::max(widest, box.width);
    }
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->height > b->height; });
    int width = std::max(widest, int(std::ceil(std::sqrt(area * 1.05) / 64)) * 64);
    SkylinePacker packer(width);
    if (width <= limit)
        for (Box* box : order) packer.Place(*box);
    if (width > limit || packer.height > limit)
        throw std::runtime_error("an atlas is too large: distribute its drawings over several folders");
    return {width, (packer.height + 3) / 4 * 4};
}

}  // namespace content
