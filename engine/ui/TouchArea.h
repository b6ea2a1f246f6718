#pragma once
#include "engine/ui/Graphic.h"

namespace engine {

// An invisible element that receives touches in its whole rectangle. Used for controls without a graphic of
// their own, and to keep touches from reaching the elements behind it.
class TouchArea : public Graphic {
    BOOST_DESCRIBE_CLASS(TouchArea, (Graphic), (), (), ())
};

}  // namespace engine
