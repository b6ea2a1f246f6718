#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// Displays a level and the progress to the next one: a level label, an experience label and an experience
// bar. At the maximum level, or if the next level requires no experience, the bar is full and the label reads
// "0/0".
struct LevelInfo {
    LevelInfo(int level, bool isMax, std::int64_t done, std::int64_t needed);

    void Show(const engine::Ptr<engine::Text>& levelText, const engine::Ptr<engine::Text>& expText,
              const engine::Ptr<engine::Image>& expBerImage) const;  // levelText may be null

    std::string level, exp = "0/0";
    float fill = 1;
    bool isMax;
};

}  // namespace game
