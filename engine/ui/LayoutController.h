#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/LayoutSize.h"

namespace engine {

// Base class of components that position or resize rectangles automatically. Layouts are updated lazily: when
// one of their positions or sizes is next read.
class LayoutController : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFieldsChanged() override { InvalidateLayout(); }

    // The two passes of a layout: Measure runs from the leaves up to the root, then Arrange from the root
    // down. Both run for the x axis first, then for the y axis.
    virtual void Measure(int axis) { (void)axis; }
    virtual void Arrange(int axis) = 0;
    virtual bool PlacesChildren() const { return false; }

protected:
    void InvalidateLayout();

    BOOST_DESCRIBE_CLASS(LayoutController, (Component), (), (), ())
};

// Returns the size that the components of an object request along one axis (0: width, 1: height).
LayoutSize RequestedSizeOf(const SceneObject& object, int axis);

}  // namespace engine
