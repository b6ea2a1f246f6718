#pragma once
#include <glm/vec4.hpp>

#include "engine/ui/Alignment.h"
#include "engine/ui/LayoutController.h"

namespace engine {

// Base class of layouts that arrange the active children of their object in hierarchy order, by default from
// the upper left corner. Some layouts also resize the children.
class LayoutGroup : public LayoutController, public LayoutSource {
public:
    glm::vec4 GetPadding() const { return Padding; }
    void SetPadding(glm::vec4 leftTopRightBottom);
    void SetAlign(Alignment align);

    LayoutSize RequestedSize(int axis) const override { return measuredSizes[axis]; }
    bool PlacesChildren() const override { return true; }

protected:
    void CollectChildren();                                        // updates `children`
    float PaddingBefore(int axis) const { return Padding[axis]; }  // left or top
    float PaddingAlong(int axis) const { return Padding[axis] + Padding[axis + 2]; }
    // Sets the child's position and size along one axis. The offset is measured from the left or upper edge
    // of the layout group.
    static void PlaceChild(SceneObject& child, int axis, float offset, float length);

    glm::vec4 Padding{0};  // left, top, right, bottom
    Alignment Align = Alignment::TopLeft;

    std::vector<SceneObject*> children;  // active children that take part in the layout; updated by Measure
    LayoutSize measuredSizes[2];

    BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutController), (), (Padding, Align), ())
};

}  // namespace engine
