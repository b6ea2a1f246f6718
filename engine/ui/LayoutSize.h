#pragma once

namespace engine {

// What an element asks of a layout along one axis, in reference pixels; below 0: nothing.
struct LayoutSize {
    float min = -1;
    float preferred = -1;
    float flexible = -1;  // share of what is left over
};

// Components that ask for a size: texts, images, groups, layout elements. The largest one counts, among
// those of the highest priority.
struct LayoutSource {
    virtual LayoutSize SizeAlong(int axis) const = 0;  // 0: width, 1: height
    virtual int LayoutPriority() const { return 0; }

protected:
    ~LayoutSource() = default;
};

}  // namespace engine
