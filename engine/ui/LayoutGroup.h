#pragma once
#include <glm/vec4.hpp>

#include "engine/ui/Alignment.h"
#include "engine/ui/LayoutController.h"

namespace engine {

// Places its active children side by side, in their order, from its upper left corner. By default they keep
// their sizes; it can also give them the sizes that they ask for, and hand out what is left over.
class LayoutGroup : public LayoutController, public LayoutSource {
public:
    glm::vec4 GetPadding() const { return Padding; }
    void SetPadding(glm::vec4 leftTopRightBottom);
    void SetAlign(Alignment align);

    LayoutSize SizeAlong(int axis) const override { return measured[axis]; }
    bool PlacesChildren() const override { return true; }

protected:
    void FindChildren();  // those that take part
    float PaddingBefore(int axis) const { return Padding[axis]; }
    float PaddingAlong(int axis) const { return Padding[axis] + Padding[axis + 2]; }
    // From the left or upper edge.
    static void PlaceChild(SceneObject& child, int axis, float place, float size);

    glm::vec4 Padding{0};  // left, top, right, bottom
    Alignment Align = Alignment::TopLeft;

    std::vector<SceneObject*> children;  // as of the last measuring
    LayoutSize measured[2];

    BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutController), (), (Padding, Align), ())
};

}  // namespace engine
