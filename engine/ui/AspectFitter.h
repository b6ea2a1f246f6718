#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/LayoutController.h"

namespace engine {

// Keeps its object's rectangle at a fixed aspect ratio.
class AspectFitter : public LayoutController {
public:
    // HeightFollows: the height adapts to the width.
    // WidthFollows: the width adapts to the height.
    // InsideParent: the largest size that fits inside the parent, aligned by the pivot.
    // AroundParent: the smallest size that covers the parent, aligned by the pivot.
    enum class FitMode { HeightFollows, WidthFollows, InsideParent, AroundParent };

    void Arrange(int axis) override;

private:
    void FitToParent();

    FitMode Fit = FitMode::HeightFollows;
    float Aspect = 1;  // width / height

    BOOST_DESCRIBE_NESTED_ENUM(FitMode, HeightFollows, WidthFollows, InsideParent, AroundParent)
    BOOST_DESCRIBE_CLASS(AspectFitter, (LayoutController), (), (), (Fit, Aspect))
};

}  // namespace engine
