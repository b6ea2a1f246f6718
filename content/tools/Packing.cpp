#include "content/tools/Packing.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

namespace content {
namespace {

// A segment of the skyline, the lower outline of the boxes placed so far. From `x` to the next segment, the
// boxes reach down to `y`.
struct Step {
    int x, y;
};

class Sheet {
public:
    explicit Sheet(int width) : width(width), outline{{0, 0}} {}

    // Places a box where its lower edge is as high as possible in the atlas.
    void Place(Box& box) {
        int best = -1;
        for (std::size_t i = 0; i < outline.size(); ++i) {
            if (outline[i].x + box.width > width) break;
            int y = Depth(i, box.width);
            if (best >= 0 && y >= box.y) continue;
            best = int(i), box.x = outline[i].x, box.y = y;
        }
        height = std::max(height, box.y + box.height);
        Cover(best, box);
    }

    int height = 0;

private:
    int Depth(std::size_t first, int boxWidth) const {
        int y = 0, end = outline[first].x + boxWidth;
        for (std::size_t i = first; i < outline.size() && outline[i].x < end; ++i)
            y = std::max(y, outline[i].y);
        return y;
    }

    void Cover(int first, const Box& box) {
        int end = box.x + box.width, yAfter = 0;
        auto from = outline.begin() + first, to = from;
        for (; to != outline.end() && to->x < end; ++to) yAfter = to->y;
        bool endsInside = to == outline.end() ? end < width : to->x > end;
        from = outline.erase(from, to);
        from = outline.insert(from, {box.x, box.y + box.height});
        if (endsInside) outline.insert(from + 1, {end, yAfter});
    }

    int width;
    std::vector<Step> outline;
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
    Sheet sheet(width);
    if (width <= limit)
        for (Box* box : order) sheet.Place(*box);
    if (width > limit || sheet.height > limit)
        throw std::runtime_error("an atlas is too large: distribute its drawings over several folders");
    return {width, (sheet.height + 3) / 4 * 4};
}

}  // namespace content
