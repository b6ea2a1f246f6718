#pragma once
#include "engine/ui/Graphic.h"

namespace engine {

// Shows nothing, but is touched wherever its rectangle is: for controls without a picture of their own, and
// to keep touches from what lies behind.
class TouchArea : public Graphic {
    BOOST_DESCRIBE_CLASS(TouchArea, (Graphic), (), (), ())
};

}  // namespace engine
