#include "engine/ui/SizeFitter.h"

#include "engine/core/Register.h"

namespace engine {

void SizeFitter::SetFit(Size width, Size height) {
    Width = width, Height = height;
    Changed();
}

float SizeFitter::FittedSize(int axis) const {
    LayoutSize asked = AskedSize(*Object(), axis);
    return Fit(axis) == Size::Min ? asked.min : asked.preferred;
}

void SizeFitter::Arrange(int axis) {
    if (Fit(axis) == Size::Unchanged) return;
    glm::vec2 size = transform().Size();
    size[axis] = FittedSize(axis);
    transform().SetSize(size);
}

REGISTER_COMPONENT(SizeFitter)

}  // namespace engine
