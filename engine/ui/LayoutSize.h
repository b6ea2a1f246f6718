#pragma once

namespace engine {

// The size that an element requests from a layout along one axis, in reference pixels. Negative values mean
// no request.
struct LayoutSize {
    float min = -1;
    float preferred = -1;
    float flexible = -1;  // weight for distributing the remaining space
};

// Implemented by components that request a size, such as Text, Image, LayoutGroup and LayoutElement. If
// several components of an object request a size, the one with the highest priority wins. If their priorities
// are equal, the largest size wins.
struct LayoutSource {
    virtual LayoutSize RequestedSize(int axis) const = 0;  // axis 0: width, 1: height
    virtual int LayoutPriority() const { return 0; }

protected:
    ~LayoutSource() = default;
};

}  // namespace engine
