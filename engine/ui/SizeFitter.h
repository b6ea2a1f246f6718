#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/LayoutController.h"

namespace engine {

// Resizes its object's rectangle to the size requested by the object's text, image or layout group.
class SizeFitter : public LayoutController {
public:
    enum class Size { Unchanged, Min, Preferred };

    void SetFit(Size width, Size height);
    Size Fit(int axis) const { return axis == 0 ? Width : Height; }
    float FittedSize(int axis) const;

    void Arrange(int axis) override;

private:
    Size Width = Size::Unchanged, Height = Size::Unchanged;

    BOOST_DESCRIBE_NESTED_ENUM(Size, Unchanged, Min, Preferred)
    BOOST_DESCRIBE_CLASS(SizeFitter, (LayoutController), (), (), (Width, Height))
};

}  // namespace engine
