#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutSize.h"

namespace engine {

// Base of what places or sizes rectangles by itself. Nothing is computed before somebody reads a placement
// that may depend on a change.
class LayoutController : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override { Changed(); }

    // The two halves of a layout, first for the widths and then for the heights: sizes from the leaves to
    // the top, then places from the top down.
    virtual void Measure(int axis) { (void)axis; }
    virtual void Arrange(int axis) = 0;
    virtual bool PlacesChildren() const { return false; }

protected:
    void Changed();

    BOOST_DESCRIBE_CLASS(LayoutController, (Component), (), (), ())
};

// What the components of an object ask for.
LayoutSize AskedSize(const SceneObject& object, int axis);

}  // namespace engine
