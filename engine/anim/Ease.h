#pragma once
#include <boost/describe/enum.hpp>

namespace engine {

// Easing functions. "In" functions start slowly, and "Out" functions end slowly.
BOOST_DEFINE_ENUM_CLASS(Ease, Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, SineIn,
                        SineOut, SineInOut, ExpoIn, ExpoOut, ExpoInOut)

// Returns the eased progress for a linear progress. Both range from 0 to 1.
float ApplyEase(Ease ease, float progress);

}  // namespace engine
