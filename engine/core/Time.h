#pragma once
#include <cstdint>

// The game's clock. A time scale of 0 pauses the match. Anything that must continue during the pause uses
// unscaled time or counts frames.
namespace engine {

class Time {
public:
    // Target duration of a frame in seconds. The game is designed for 30 frames per second; tools also test
    // other frame rates.
    static inline double frameLength = 1.0 / 30;

    static float Delta() { return static_cast<float>(delta); }
    static float UnscaledDelta() { return static_cast<float>(unscaledDelta); }
    static double Now() { return now; }
    static double UnscaledNow() { return unscaledNow; }
    static std::uint64_t Frame() { return frame; }  // number of the current frame; never 0
    static float Scale() { return static_cast<float>(scale); }
    static void SetScale(float value) { scale = value < 0 ? 0 : value; }

private:
    friend void StepFrame(double seconds);

    static void Advance(double seconds) {
        unscaledDelta = seconds;
        delta = seconds * scale;
        unscaledNow += unscaledDelta;
        now += delta;
        ++frame;
    }

    static inline double delta = 0, unscaledDelta = 0, now = 0, unscaledNow = 0, scale = 1;
    static inline std::uint64_t frame = 1;
};

}  // namespace engine
