#include "engine/anim/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

enum Family { Quad, Cubic, Sine, Expo };

float In(Family family, float t) {
    switch (family) {
        case Quad:
            return t * t;
        case Cubic:
            return t * t * t;
        case Sine:
            return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
        case Expo:
            return t <= 0 ? 0 : std::exp2(10 * (t - 1));
    }
    return t;
}

}  // namespace

float ApplyEase(Ease ease, float t) {
    if (ease == Ease::Linear || t <= 0 || t >= 1) return t <= 0 ? 0 : t >= 1 ? 1 : t;
    // The enum Ease starts with Linear, followed by the functions In, Out and InOut of each family.
    int index = int(ease) - 1;
    Family family = Family(index / 3);
    switch (index % 3) {
        case 0:
            return In(family, t);
        case 1:
            return 1 - In(family, 1 - t);
        default:
            return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
    }
}

}  // namespace engine
