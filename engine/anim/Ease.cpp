/*
 * Turns linear progress into eased progress, deriving the whole set of curves from four
 * accelerating base functions by mirroring and halving them.
 */
#include "engine/anim/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

float QuadIn(float progress) { return progress * progress; }
float CubicIn(float progress) { return progress * progress * progress; }
float SineIn(float progress) { return 1 - std::cos(progress * std::numbers::pi_v<float> / 2); }
// The power alone would give 2^-10, about 0.001, at progress 0, so 0 is returned explicitly.
float ExpoIn(float progress) { return progress <= 0 ? 0 : std::exp2(10 * (progress - 1)); }

// The "Out" and "InOut" functions are derived from the "In" functions.
using EaseInFunction = float (*)(float progress);
float EaseOut(EaseInFunction in, float progress) { return 1 - in(1 - progress); }
// Joins two half-size copies of the curve, the second one turned around. With QuadIn, 0.25 gives
// 0.5 * 0.5 / 2 = 0.125, and 0.75 gives 1 - 0.125 = 0.875. The halves meet at 0.5 because each
// base function reaches 1 at progress 1.
float EaseInOut(EaseInFunction in, float progress) {
    return progress < 0.5f ? in(2 * progress) / 2 : 1 - in(2 - 2 * progress) / 2;
}

}  // namespace

float ApplyEase(Ease ease, float progress) {
    // Progress beyond either end is cut off here, which also makes the end values exact despite
    // rounding in the curves.
    if (progress <= 0) return 0;
    if (progress >= 1) return 1;
    switch (ease) {
        case Ease::Linear:
            return progress;
        case Ease::QuadIn:
            return QuadIn(progress);
        case Ease::QuadOut:
            return EaseOut(QuadIn, progress);
        case Ease::QuadInOut:
            return EaseInOut(QuadIn, progress);
        case Ease::CubicIn:
            return CubicIn(progress);
        case Ease::CubicOut:
            return EaseOut(CubicIn, progress);
        case Ease::CubicInOut:
            return EaseInOut(CubicIn, progress);
        case Ease::SineIn:
            return SineIn(progress);
        case Ease::SineOut:
            return EaseOut(SineIn, progress);
        case Ease::SineInOut:
            return EaseInOut(SineIn, progress);
        case Ease::ExpoIn:
            return ExpoIn(progress);
        case Ease::ExpoOut:
            return EaseOut(ExpoIn, progress);
        case Ease::ExpoInOut:
            return EaseInOut(ExpoIn, progress);
    }
    return progress;
}

}  // namespace engine
