/*
 * Holds the steps that layout groups share: CollectChildren rebuilds the list of children that
 * take part, and PlaceChild writes a child's rectangle along one axis while keeping its size along
 * the other.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/ui/LayoutElement.h"

namespace engine {

void LayoutGroup::SetPadding(glm::vec4 leftTopRightBottom) {
    Padding = leftTopRightBottom;
    InvalidateLayout();
}

void LayoutGroup::SetAlign(Alignment align) {
    Align = align;
    InvalidateLayout();
}

void LayoutGroup::CollectChildren() {
    children.clear();
    for (const auto& child : Object()->Children()) {
        if (!child->ActiveInHierarchy() || !child->transform.IsRect()) continue;
        const Ptr<LayoutElement> element = child->Get<LayoutElement>();
        // A disabled LayoutElement doesn't exclude its child, even if its Ignored field is set.
        const bool isIgnored = element && element->IsEnabled() && element->GetIgnored();
        if (!isIgnored) children.push_back(child.Raw());
    }
}

void LayoutGroup::PlaceChild(SceneObject& child, int axis, float offset, float length) {
    Transform& t = child.transform;
    glm::vec2 size = t.Size();
    size[axis] = length;
    t.SetAnchors({0, 1}, {0, 1});
    t.SetSizeDelta(size);

    // The vertical offset is measured downwards, but positions increase upwards.
    glm::vec2 position = t.AnchoredPosition();
    // Example for y: offset 10, length 40 and a pivot of 0.5 give -10 - 40 * 0.5 = -30.
    if (axis == 0)
        position.x = offset + length * t.Pivot().x;
    else
        position.y = -offset - length * (1 - t.Pivot().y);
    t.SetAnchoredPosition(position);
}

}  // namespace engine
