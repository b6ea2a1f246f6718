#include "engine/ui/AspectFitter.h"

#include "engine/core/Register.h"

namespace engine {

void AspectFitter::Arrange(int axis) {
    if (Aspect <= 0) return;
    glm::vec2 size = transform().Size();
    if (Fit == Way::HeightFollows && axis == 1) transform().SetSize({size.x, size.x / Aspect});
    if (Fit == Way::WidthFollows && axis == 0) transform().SetSize({size.y * Aspect, size.y});
    if (Fit == Way::HeightFollows || Fit == Way::WidthFollows || !Object()->Parent()) return;
    glm::vec2 room = Object()->Parent()->transform.Size();
    bool heightCounts = (room.x > room.y * Aspect) == (Fit == Way::InsideParent);
    glm::vec2 fitted = heightCounts ? glm::vec2(room.y * Aspect, room.y) : glm::vec2(room.x, room.x / Aspect);
    transform().SetAnchors(transform().Pivot(), transform().Pivot());
    transform().SetSizeDelta(fitted);
    transform().SetAnchoredPosition({0, 0});
}

REGISTER_COMPONENT(AspectFitter)

}  // namespace engine
