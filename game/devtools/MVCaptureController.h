#pragma once
#include <string>

#include "engine/draw/Camera.h"

namespace game {

// Takes pictures without a ground, for the icons of heads: what a camera sees is drawn twice, over white and
// over green, and from the two follows how opaque each place is.
struct MVCaptureController {
    static constexpr int OutputWidth = 200, OutputHeight = 168;

    static bool Capture(engine::Camera& camera, const std::string& fileName);

    // Both grounds share their green part; in the red one they are as far apart as they can be. The mask's
    // opacity counts where there is one.
    static engine::Picture WithoutGround(const engine::Picture& white, const engine::Picture& green,
                                         const engine::Picture* mask = nullptr);
};

}  // namespace game
