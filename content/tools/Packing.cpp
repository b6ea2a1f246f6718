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
        int bestSegment = -1;
        for (std::size_t i = 0; i < skyline.size(); ++i) {
            if (skyline[i].x + box.width > width) break;

            const int y = Depth(i, box.width);
            if (bestSegment < 0 || y < box.y) {
                bestSegment = int(i);
                box.x = skyline[i].x;
                box.y = y;
            }
        }
        height = std::max(height, box.y + box.height);
        RaiseSkyline(bestSegment, box);
    }

    int height = 0;

private:
    // Returns the distance from the top at which a box fits if it begins at the segment `first`.
    int Depth(std::size_t first, int boxWidth) const {
        const int boxEnd = skyline[first].x + boxWidth;
        int y = 0;
        for (std::size_t i = first; i < skyline.size() && skyline[i].x < boxEnd; ++i)
            y = std::max(y, skyline[i].y);
        return y;
    }

    // Replaces the segments above a box, which begins at the segment `first`, by the lower edge of the box.
    void RaiseSkyline(int first, const Box& box) {
        const int boxEnd = box.x + box.width;
        const auto firstCovered = skyline.begin() + first;
        auto firstUncovered = firstCovered;
        int lastY = 0;
        while (firstUncovered != skyline.end() && firstUncovered->x < boxEnd) {
            lastY = firstUncovered->y;
            ++firstUncovered;
        }
        const int lastEnd = firstUncovered == skyline.end() ? width : firstUncovered->x;

        const auto gap = skyline.erase(firstCovered, firstUncovered);
        const auto lowerEdge = skyline.insert(gap, {box.x, box.y + box.height});
        const bool isLastPartlyCovered = lastEnd > boxEnd;
        if (isLastPartlyCovered) skyline.insert(lowerEdge + 1, {boxEnd, lastY});
    }

    int width;
    std::vector<Segment> skyline;
};

}  // namespace

Box Pack(std::vector<Box>& boxes, int limit) {
    std::vector<Box*> boxesByHeight;  // tallest first
    long area = 0;
    int widest = 0;
    for (Box& box : boxes) {
        boxesByHeight.push_back(&box);
        area += long(box.width) * box.height;
        widest = std::max(widest, box.width);
    }
    std::stable_sort(boxesByHeight.begin(), boxesByHeight.end(),
                     [](auto* a, auto* b) { return a->height > b->height; });

    // The atlas is roughly square, with 5 % of space for gaps. Its width is a multiple of 64.
    const double squareWidth = std::sqrt(area * 1.05);
    const int width = std::max(widest, int(std::ceil(squareWidth / 64)) * 64);
    SkylinePacker packer(width);
    if (width <= limit)
        for (Box* box : boxesByHeight) packer.Place(*box);
    if (width > limit || packer.height > limit)
        throw std::runtime_error("an atlas is too large: distribute its drawings over several folders");

    const int height = (packer.height + 3) / 4 * 4;  // rounded up to a multiple of 4
    return {width, height};
}

}  // namespace content
