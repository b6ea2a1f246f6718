/*
 * Turns a level and its experience into label texts and a fill amount once, in the constructor, so
 * that Show only passes stored results to the widgets.
 */
#include "game/masterdata/LevelInfo.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/Debug.h"
#include "game/core/Format.h"

namespace game {

LevelInfo::LevelInfo(int level, bool isMax, std::int64_t gainedExp, std::int64_t requiredExp)
    : level(std::to_string(level)), isMax(isMax) {
    // Returning here keeps the header's defaults and keeps zero out of the division below.
    if (isMax || requiredExp <= 0) return;
    exp = Join(gainedExp, " / ", requiredExp);
    // The casts avoid integer division: 40 of 100 gives 0.4 instead of 0.
    fill = static_cast<float>(gainedExp) / static_cast<float>(requiredExp);
}

void LevelInfo::Show(const engine::Ptr<engine::Text>& levelText, const engine::Ptr<engine::Text>& expText,
                     const engine::Ptr<engine::Image>& expBerImage) const {
    if (levelText) levelText->SetText(level);
    expText->SetText(exp);
    expBerImage->SetFillAmount(fill);
}

}  // namespace game
