/*
 * Derives one side of a rectangle from the other, or both from the parent, when the layout
 * arranges an axis. The first two modes act only on the axis that they write.
 */
#include "engine/ui/AspectFitter.h"

#include "engine/core/Register.h"

namespace engine {

void AspectFitter::Arrange(int axis) {
    // A ratio of zero would cause a division by zero below.
    if (Aspect <= 0) return;

    const glm::vec2 size = transform().Size();
    switch (Fit) {
        case FitMode::HeightFollows:
            if (axis == 1) transform().SetSize({size.x, size.x / Aspect});
            break;
        case FitMode::WidthFollows:
            if (axis == 0) transform().SetSize({size.y * Aspect, size.y});
            break;
        case FitMode::InsideParent:
        case FitMode::AroundParent:
            if (Object()->Parent()) FitToParent();
            break;
    }
}

void AspectFitter::FitToParent() {
    const glm::vec2 available = Object()->Parent()->transform.Size();
    const bool isParentWider = available.x > available.y * Aspect;
    // In a parent of 200 x 100 with Aspect 1, InsideParent uses the full height (100 x 100) and
    // AroundParent the full width (200 x 200).
    const bool usesFullHeight = isParentWider == (Fit == FitMode::InsideParent);
    const glm::vec2 size = usesFullHeight ? glm::vec2(available.y * Aspect, available.y)
                                          : glm::vec2(available.x, available.x / Aspect);
    transform().SetAnchors(transform().Pivot(), transform().Pivot());
    transform().SetSizeDelta(size);
    transform().SetAnchoredPosition({0, 0});
}

REGISTER_COMPONENT(AspectFitter)

}  // namespace engine
