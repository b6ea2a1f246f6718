#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/LayoutController.h"

namespace engine {

// Keeps its object's rectangle at a fixed aspect ratio. Depending on the mode, the height follows the width,
// the width follows the height, or the rectangle is the largest that fits inside its parent or the smallest
// that covers it. In the last two modes, the pivot determines the alignment within the parent; y = 1 is the
// top.
class AspectFitter : public LayoutController {
public:
    enum class FitMode { HeightFollows, WidthFollows, InsideParent, AroundParent };

    void Arrange(int axis) override;

private:
    FitMode Fit = FitMode::HeightFollows;
    float Aspect = 1;  // width / height

    BOOST_DESCRIBE_NESTED_ENUM(FitMode, HeightFollows, WidthFollows, InsideParent, AroundParent)
    BOOST_DESCRIBE_CLASS(AspectFitter, (LayoutController), (), (), (Fit, Aspect))
};

}  // namespace engine
