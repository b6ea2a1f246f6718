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
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    if (ease == Ease::Linear) return t;

    // The enum Ease starts with Linear, followed by the functions In, Out and InOut of each family.
    const int index = int(ease) - int(Ease::QuadIn);
    const Family family = Family(index / 3);
    const bool isIn = index % 3 == 0, isOut = index % 3 == 1;
    if (isIn) return In(family, t);
    if (isOut) return 1 - In(family, 1 - t);
    return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
}

}  // namespace engine
