#include "game/masterdata/LevelInfo.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"

namespace game {

LevelInfo::LevelInfo(int level, bool isMax, std::int64_t done, std::int64_t needed)
    : level(std::to_string(level)), isMax(isMax) {
    if (isMax || needed <= 0) return;
    exp = Join(done, " / ", needed);
    fill = static_cast<float>(done) / static_cast<float>(needed);
}

void LevelInfo::Show(const engine::Ptr<engine::Text>& levelText, const engine::Ptr<engine::Text>& expText,
                     const engine::Ptr<engine::Image>& expBerImage) const {
    if (levelText) levelText->SetText(level);
    expText->SetText(exp);
    expBerImage->SetFillAmount(fill);
}

}  // namespace game
