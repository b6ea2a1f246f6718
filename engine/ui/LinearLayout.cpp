#include "engine/ui/LinearLayout.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/SizeFitter.h"

namespace engine {

void LinearLayout::SetSpacing(float spacing) {
    Spacing = spacing;
    MarkChanged();
}

void LinearLayout::SetSizesChildren(bool width, bool height) {
    SizesWidth = width;
    SizesHeight = height;
    MarkChanged();
}

void LinearLayout::SetExpandsChildren(bool width, bool height) {
    ExpandsWidth = width;
    ExpandsHeight = height;
    MarkChanged();
}

LayoutSize LinearLayout::ChildSize(const SceneObject& child, int axis) const {
    LayoutSize size;
    if (Sizes(axis)) {
        size = RequestedSize(child, axis);
    } else {
        // The child's SizeFitter runs later, so the size that it will set is calculated here.
        Ptr<SizeFitter> fitter = child.transform.layoutControllerCount ? child.Get<SizeFitter>() : nullptr;
        float length = fitter && fitter->IsEnabled() && fitter->Fit(axis) != SizeFitter::Size::Unchanged
                           ? fitter->FittedSize(axis)
                           : child.transform.Size()[axis];
        size = {length, length, 0};
    }
    if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

void LinearLayout::Measure(int axis) {
    FindChildren();
    LayoutSize total{0, 0, 0};
    for (const SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        if (axis == mainAxis) {
            total.min += size.min + Spacing;
            total.preferred += size.preferred + Spacing;
            total.flexible += size.flexible;
        } else {
            total.min = std::max(total.min, size.min);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    float gap = axis == mainAxis && !children.empty() ? Spacing : 0;
    total.min += PaddingAlong(axis) - gap;
    total.preferred = std::max(total.preferred + PaddingAlong(axis) - gap, total.min);
    measuredSizes[axis] = total;
}

void LinearLayout::Arrange(int axis) { axis == mainAxis ? ArrangeAlong(axis) : ArrangeAcross(axis); }

// If there is too little space, all children shrink towards their minimum sizes. Additional space is
// distributed to flexible children by weight, or left empty if there are none.
void LinearLayout::ArrangeAlong(int axis) {
    const LayoutSize& total = measuredSizes[axis];
    float length = transform().Size()[axis];
    float offset = PaddingBefore(axis);
    float surplus = length - total.preferred;
    float surplusPerWeight = 0;
    if (surplus > 0 && total.flexible > 0)
        surplusPerWeight = surplus / total.flexible;
    else if (surplus > 0)
        offset += surplus * AlignmentFraction(Align)[axis];
    float preferredFraction =
        total.preferred > total.min
            ? std::clamp((length - total.min) / (total.preferred - total.min), 0.0f, 1.0f)
            : 1;
    for (SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        float cell =
            size.min + (size.preferred - size.min) * preferredFraction + size.flexible * surplusPerWeight;
        if (Sizes(axis))
            PlaceChild(*child, axis, offset, cell);
        else
            PlaceChild(*child, axis, offset + (cell - size.preferred) * AlignmentFraction(Align)[axis],
                       size.preferred);
        offset += cell + Spacing;
    }
}

void LinearLayout::ArrangeAcross(int axis) {
    float available = transform().Size()[axis] - PaddingAlong(axis);
    for (SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        float requestedLength = Sizes(axis) && size.flexible > 0 ? available : size.preferred;
        float length = Sizes(axis) ? std::clamp(requestedLength, size.min, std::max(size.min, available))
                                   : requestedLength;
        float offset = PaddingBefore(axis) + (available - length) * AlignmentFraction(Align)[axis];
        PlaceChild(*child, axis, offset, length);
    }
}

REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(ColumnLayout)

}  // namespace engine
