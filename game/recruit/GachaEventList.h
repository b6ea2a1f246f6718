#pragma once

namespace game {

// A recruit campaign as the recruit screen shows it.
struct GachaEventList {
    int GachaId = 0;
};

}  // namespace game
