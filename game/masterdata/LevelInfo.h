#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// Displays a level and the progress to the next one, with a level label, an experience label ("40 / 100") and
// an experience bar. At the maximum level, or if the next level requires no experience, the bar is full and
// the experience label reads "0/0".
struct LevelInfo {
    LevelInfo(int level, bool isMax, std::int64_t gainedExp, std::int64_t requiredExp);

    void Show(const engine::Ptr<engine::Text>& levelText, const engine::Ptr<engine::Text>& expText,
              const engine::Ptr<engine::Image>& expBerImage) const;  // `levelText` can be null

    std::string level, exp = "0/0";
    float fill = 1;  // fill amount of the experience bar; 1 is full
    bool isMax;
};

}  // namespace game
