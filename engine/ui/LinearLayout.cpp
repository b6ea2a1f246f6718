/*
 * Computes row and column layouts in two passes. Measure collects the children and stores their
 * combined request per axis; Arrange then divides the actual length among them, using that stored
 * total along the main axis. ChildSize feeds both passes, so Measure must have run for the axis
 * with the same children and settings, or the cells won't add up to the length. The setters
 * invalidate the layout to get both passes repeated.
 */
#include "engine/ui/LinearLayout.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/SizeFitter.h"

namespace engine {
namespace {

// Returns the length of a child that the layout doesn't resize. A SizeFitter on the child runs later than the
// layout, so the size that it will set is calculated here.
float FixedLength(const SceneObject& child, int axis) {
    // The count is checked first, so children without layout controllers skip the component
    // lookup.
    const Ptr<SizeFitter> fitter = child.transform.layoutControllerCount ? child.Get<SizeFitter>() : nullptr;
    const bool willBeFitted =
        fitter && fitter->IsEnabled() && fitter->Fit(axis) != SizeFitter::Size::Unchanged;
    return willBeFitted ? fitter->FittedSize(axis) : child.transform.Size()[axis];
}

}  // namespace

void LinearLayout::SetSpacing(float spacing) {
    Spacing = spacing;
    InvalidateLayout();
}

void LinearLayout::SetSizesChildren(bool width, bool height) {
    SizesWidth = width;
    SizesHeight = height;
    InvalidateLayout();
}

void LinearLayout::SetExpandsChildren(bool width, bool height) {
    ExpandsWidth = width;
    ExpandsHeight = height;
    InvalidateLayout();
}

LayoutSize LinearLayout::ChildSize(const SceneObject& child, int axis) const {
    LayoutSize size;
    if (SizesChildren(axis)) {
        size = RequestedSizeOf(child, axis);
    } else {
        const float length = FixedLength(child, axis);
        // With minimum and preferred size equal, the shrinking step has no effect on this child,
        // and only ExpandsChildren can give it a weight.
        size = {.min = length, .preferred = length, .flexible = 0};
    }
    // Larger weights survive: children with weights 0 and 3 end up with 1 and 3, not with equal
    // shares.
    if (ExpandsChildren(axis)) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

void LinearLayout::Measure(int axis) {
    // The list is rebuilt for each axis, and Arrange relies on it without collecting again.
    CollectChildren();
    LayoutSize total{.min = 0, .preferred = 0, .flexible = 0};
    for (const SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        if (axis == mainAxis) {
            total.min += size.min + Spacing;
            total.preferred += size.preferred + Spacing;
            total.flexible += size.flexible;
        } else {
            // Across the main axis the children lie side by side, so the largest request decides.
            total.min = std::max(total.min, size.min);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }

    // There is no spacing after the last child.
    const float surplusSpacing = axis == mainAxis && !children.empty() ? Spacing : 0;
    total.min += PaddingAlong(axis) - surplusSpacing;
    // Keeping the preferred total at or above the minimum means that their difference, a divisor
    // in ArrangeAlongMainAxis, is never negative.
    total.preferred = std::max(total.preferred + PaddingAlong(axis) - surplusSpacing, total.min);
    measuredSizes[axis] = total;
}

void LinearLayout::Arrange(int axis) {
    if (axis == mainAxis)
        ArrangeAlongMainAxis();
    else
        ArrangeAcrossMainAxis();
}

// If there is too little space, all children shrink towards their minimum sizes. Additional space is
// distributed to flexible children by weight, or left empty if there are none.
void LinearLayout::ArrangeAlongMainAxis() {
    const int axis = mainAxis;
    const LayoutSize& total = measuredSizes[axis];
    const float length = transform().Size()[axis];
    const float alignment = AlignmentFraction(Align)[axis];

    float offset = PaddingBefore(axis);
    float surplusPerWeight = 0;
    // The preferred total already includes padding and spacing, so it is compared with the full
    // length. A negative surplus leaves surplusPerWeight at 0, and the children shrink through
    // preferredFraction instead.
    const float surplus = length - total.preferred;
    if (surplus > 0 && total.flexible > 0)
        surplusPerWeight = surplus / total.flexible;
    else if (surplus > 0)
        offset += surplus * alignment;

    float preferredFraction = 1;  // 0: all children have their minimum sizes; 1: their preferred sizes
    // Equal totals would divide by zero; the fraction then stays 1.
    if (total.preferred > total.min)
        preferredFraction = std::clamp((length - total.min) / (total.preferred - total.min), 0.0f, 1.0f);

    for (SceneObject* child : children) {
        const LayoutSize size = ChildSize(*child, axis);
        // Example: minimum 50, preferred 100 and fraction 0.5 give 75. When there is a surplus,
        // the fraction is 1, so a weight of 2 at 30 per unit gives 100 + 60 = 160.
        const float availableLength =
            size.min + (size.preferred - size.min) * preferredFraction + size.flexible * surplusPerWeight;
        // A child that keeps its size is aligned in its cell: with length 60, a cell of 100 and an
        // alignment of 0.5, it starts 20 after the offset.
        if (SizesChildren(axis))
            PlaceChild(*child, axis, offset, availableLength);
        else
            PlaceChild(*child, axis, offset + (availableLength - size.preferred) * alignment, size.preferred);
        offset += availableLength + Spacing;
    }
}

void LinearLayout::ArrangeAcrossMainAxis() {
    const int axis = 1 - mainAxis;
    const float availableLength = transform().Size()[axis] - PaddingAlong(axis);
    for (SceneObject* child : children) {
        const LayoutSize size = ChildSize(*child, axis);
        float length = size.preferred;
        if (SizesChildren(axis)) {
            if (size.flexible > 0) length = availableLength;
            // The minimum wins over the available length, and raising the upper bound to it keeps
            // the range valid for std::clamp.
            length = std::clamp(length, size.min, std::max(size.min, availableLength));
        }
        // The difference is negative for a child that is too long. With 100 available, length 140
        // and a fraction of 0.5, it starts 20 before the padding's inner edge and overflows
        // equally at both ends.
        const float offset =
            PaddingBefore(axis) + (availableLength - length) * AlignmentFraction(Align)[axis];
        PlaceChild(*child, axis, offset, length);
    }
}

REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(ColumnLayout)

}  // namespace engine
