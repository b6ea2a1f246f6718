#pragma once
#include <boost/describe/enum.hpp>

namespace engine {

// How a movement gathers and loses speed. In: starts slowly; Out: ends slowly.
BOOST_DEFINE_ENUM_CLASS(Ease, Linear, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, SineIn,
                        SineOut, SineInOut, ExpoIn, ExpoOut, ExpoInOut)

// The share of the way after a share of the time, 0 to 1.
float Eased(Ease ease, float time);

}  // namespace engine
