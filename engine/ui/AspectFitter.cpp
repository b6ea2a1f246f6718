#include "engine/ui/AspectFitter.h"

#include "engine/core/Register.h"

namespace engine {

void AspectFitter::Arrange(int axis) {
    if (Aspect <= 0) return;
    glm::vec2 size = transform().Size();
    if (Fit == FitMode::HeightFollows && axis == 1) transform().SetSize({size.x, size.x / Aspect});
    if (Fit == FitMode::WidthFollows && axis == 0) transform().SetSize({size.y * Aspect, size.y});
    if (Fit == FitMode::HeightFollows || Fit == FitMode::WidthFollows || !Object()->Parent()) return;
    glm::vec2 available = Object()->Parent()->transform.Size();
    bool isHeightLimiting = (available.x > available.y * Aspect) == (Fit == FitMode::InsideParent);
    glm::vec2 fitted = isHeightLimiting ? glm::vec2(available.y * Aspect, available.y)
                                        : glm::vec2(available.x, available.x / Aspect);
    transform().SetAnchors(transform().Pivot(), transform().Pivot());
    transform().SetSizeDelta(fitted);
    transform().SetAnchoredPosition({0, 0});
}

REGISTER_COMPONENT(AspectFitter)

}  // namespace engine
