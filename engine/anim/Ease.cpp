#include "engine/anim/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

enum EaseFamily { Quad, Cubic, Sine, Expo };

// Returns the result of the "In" function of a family. The other functions are derived from it.
float EaseIn(EaseFamily family, float progress) {
    switch (family) {
        case Quad:
            return progress * progress;
        case Cubic:
            return progress * progress * progress;
        case Sine:
            return 1 - std::cos(progress * std::numbers::pi_v<float> / 2);
        case Expo:
            return progress <= 0 ? 0 : std::exp2(10 * (progress - 1));
    }
    return progress;
}

}  // namespace

float ApplyEase(Ease ease, float progress) {
    if (progress <= 0) return 0;
    if (progress >= 1) return 1;
    if (ease == Ease::Linear) return progress;

    // The enum Ease starts with Linear, followed by the functions In, Out and InOut of each family.
    const int index = int(ease) - int(Ease::QuadIn);
    const EaseFamily family = EaseFamily(index / 3);
    const bool isIn = index % 3 == 0, isOut = index % 3 == 1;
    if (isIn) return EaseIn(family, progress);
    if (isOut) return 1 - EaseIn(family, 1 - progress);
    return progress < 0.5f ? EaseIn(family, 2 * progress) / 2 : 1 - EaseIn(family, 2 - 2 * progress) / 2;
}

}  // namespace engine
