#pragma once
#include <cstdint>

// The one clock of the game. Scaled time drives the game, unscaled time those that ask for it; scale 0 stops
// the match but not the waits by frame.
namespace engine {

class Time {
public:
    // How long a frame is to take. The game is made for thirty a second; tools try others.
    static inline double frameLength = 1.0 / 30;

    static float Delta() { return static_cast<float>(delta); }
    static float UnscaledDelta() { return static_cast<float>(unscaledDelta); }
    static double Now() { return now; }
    static double UnscaledNow() { return unscaledNow; }
    static std::uint64_t Frame() { return frame; }  // 1 until the first frame begins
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
