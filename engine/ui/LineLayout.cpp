/*
 * Lines children up along `way` and aligns each of them separately across it. Measure has to run
 * before Arrange for an axis, because it refreshes `children` and stores the total in `measured`,
 * which ArrangeAlong reads back. Both passes take each child's size from ChildSize, so the total
 * and the cells follow the same rules.
 */
#include "engine/ui/LineLayout.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/ui/SizeFitter.h"

namespace engine {

void LineLayout::SetSpacing(float spacing) {
    Spacing = spacing;
    Changed();
}

void LineLayout::SetSizesChildren(bool width, bool height) {
    SizesWidth = width, SizesHeight = height;
    Changed();
}

void LineLayout::SetExpandsChildren(bool width, bool height) {
    ExpandsWidth = width, ExpandsHeight = height;
    Changed();
}

LayoutSize LineLayout::ChildSize(const SceneObject& child, int axis) const {
    LayoutSize size;
    if (Sizes(axis)) {
        size = AskedSize(child, axis);
    } else {
        // A child that fits itself to its content does so after this, to the same size.
        Ptr<SizeFitter> fitter = child.transform.layouts ? child.Get<SizeFitter>() : nullptr;
        float length = fitter && fitter->IsEnabled() && fitter->Fit(axis) != SizeFitter::Size::Unchanged
                           ? fitter->FittedSize(axis)
                           : child.transform.Size()[axis];
        // Equal minimum and preferred sizes keep the child from giving way when space is short.
        size = {length, length, 0};
    }
    // This is a lower bound: a child with weight 3 keeps it and still gets three times the share
    // of one raised to 1.
    if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

void LineLayout::Measure(int axis) {
    FindChildren();
    LayoutSize total{0, 0, 0};
    for (const SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        if (axis == way) {
            total.min += size.min + Spacing;
            total.preferred += size.preferred + Spacing;
            total.flexible += size.flexible;
        } else {
            total.min = std::max(total.min, size.min);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    // The loop adds Spacing after each child, once too often. Three children with a spacing of 10
    // add 30, and 10 is taken back here.
    float gap = axis == way && !children.empty() ? Spacing : 0;
    total.min += PaddingAlong(axis) - gap;
    total.preferred = std::max(total.preferred + PaddingAlong(axis) - gap, total.min);
    measured[axis] = total;
}

void LineLayout::Arrange(int axis) { axis == way ? ArrangeAlong(axis) : ArrangeAcross(axis); }

// Between their least and their preferred sizes all give way alike; what is left beyond that goes to the
// flexible ones by their shares, or stays free around the children.
void LineLayout::ArrangeAlong(int axis) {
    const LayoutSize& total = measured[axis];
    float length = transform().Size()[axis];
    float place = PaddingBefore(axis);
    // With length 300, preferred total 200 and flexible total 2, the rest of 100 gives a share of
    // 50 per unit of weight.
    float rest = length - total.preferred;
    float share = 0;
    if (rest > 0 && total.flexible > 0)
        share = rest / total.flexible;
    else if (rest > 0)
        place += rest * ShareBefore(Align)[axis];
    // A minimum of 100, a preferred size of 200 and a length of 150 give 0.5. Below the minimum
    // the result stays 0, so the children run past the end instead of shrinking further.
    float ease = total.preferred > total.min
                     ? std::clamp((length - total.min) / (total.preferred - total.min), 0.0f, 1.0f)
                     : 1;
    for (SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        float cell = size.min + (size.preferred - size.min) * ease + size.flexible * share;
        // A child that isn't resized keeps its length and is only aligned within its cell.
        if (Sizes(axis))
            PlaceChild(*child, axis, place, cell);
        else
            PlaceChild(*child, axis, place + (cell - size.preferred) * ShareBefore(Align)[axis],
                       size.preferred);
        place += cell + Spacing;
    }
}

void LineLayout::ArrangeAcross(int axis) {
    float room = transform().Size()[axis] - PaddingAlong(axis);
    for (SceneObject* child : children) {
        LayoutSize size = ChildSize(*child, axis);
        float wanted = Sizes(axis) && size.flexible > 0 ? room : size.preferred;
        // The upper bound is raised to the minimum because std::clamp needs ordered bounds. With a
        // room of 50 and a minimum of 80, the child gets 80 and overflows.
        float length = Sizes(axis) ? std::clamp(wanted, size.min, std::max(size.min, room)) : wanted;
        float place = PaddingBefore(axis) + (room - length) * ShareBefore(Align)[axis];
        PlaceChild(*child, axis, place, length);
    }
}

REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(ColumnLayout)

}  // namespace engine
