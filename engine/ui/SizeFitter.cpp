/*
 * Sets the width or height of a rectangle to the minimum or preferred size that its object
 * requests, with a separate mode for each axis.
 */
#include "engine/ui/SizeFitter.h"

#include "engine/core/Register.h"

namespace engine {

void SizeFitter::SetFit(Size width, Size height) {
    Width = width;
    Height = height;
    InvalidateLayout();
}

float SizeFitter::FittedSize(int axis) const {
    LayoutSize requested = RequestedSizeOf(*Object(), axis);
    return Fit(axis) == Size::Min ? requested.min : requested.preferred;
}

void SizeFitter::Arrange(int axis) {
    // FittedSize treats every mode except Min as preferred, so Unchanged must return first.
    if (Fit(axis) == Size::Unchanged) return;
    glm::vec2 size = transform().Size();
    size[axis] = FittedSize(axis);
    transform().SetSize(size);
}

REGISTER_COMPONENT(SizeFitter)

}  // namespace engine
