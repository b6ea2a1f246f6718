#pragma once
#include <boost/describe/enum.hpp>

namespace engine {

// Easing functions. In: starts slowly; Out: ends slowly.
BOOST_DEFINE_ENUM_CLASS(Ease, Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, SineIn,
                        SineOut, SineInOut, ExpoIn, ExpoOut, ExpoInOut)

// Returns the progress at a normalized time, both from 0 to 1.
float ApplyEase(Ease ease, float time);

}  // namespace engine
