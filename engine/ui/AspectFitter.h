#pragma once
#include <boost/describe/enum.hpp>

#include "engine/ui/LayoutController.h"

namespace engine {

// Keeps its rectangle's width and height in a ratio: one follows the other, or it is as large as it can be
// inside its parent, or as small as it can be around it. There the pivot tells where it lies: 1 above at the
// top.
class AspectFitter : public LayoutController {
public:
    enum class Way { HeightFollows, WidthFollows, InsideParent, AroundParent };

    void Arrange(int axis) override;

private:
    Way Fit = Way::HeightFollows;
    float Aspect = 1;

    BOOST_DESCRIBE_NESTED_ENUM(Way, HeightFollows, WidthFollows, InsideParent, AroundParent)
    BOOST_DESCRIBE_CLASS(AspectFitter, (LayoutController), (), (), (Fit, Aspect))
};

}  // namespace engine
