#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// What a level label, an experience label and an experience bar (0 to 1) show: how much of the way to the
// next level is done. At the highest level, and where the way has no length, there is nothing to fill.
struct LevelInfo {
    LevelInfo(int level, bool isMax, std::int64_t done, std::int64_t needed);

    void Show(const engine::Ptr<engine::Text>& levelText, const engine::Ptr<engine::Text>& expText,
              const engine::Ptr<engine::Image>& expBerImage) const;  // the level label may be left out

    std::string level, exp = "0/0";
    float fill = 1;
    bool isMax;
};

}  // namespace game
