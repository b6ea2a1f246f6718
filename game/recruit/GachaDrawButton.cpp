#include "game/recruit/GachaDrawButton.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {

void GachaDrawButton::Show(const GachaEventList::Draw& draw, bool hasBonus) {
    Object()->SetActive(draw.GachaId != 0);
    if (!draw.GachaId) return;
    CountText->SetText(draw.DrawCount == 1 ? TextOf("GACHA_DRAW_ONE")
                                           : TextOf("GACHA_DRAW_MANY", draw.DrawCount));
    BonusTag->SetActive(hasBonus && draw.BonusCount > 0);
    BonusText->SetText("+" + std::to_string(draw.BonusCount));
    Price->SetText(draw.Cost ? Utility::Separate(draw.Cost) : TextOf("GACHA_FREE"));
    CostImage->Object()->SetActive(draw.Cost != 0);
    if (draw.Cost) CostImage->Show(draw.CostID);
}

REGISTER_COMPONENT(GachaDrawButton)

}  // namespace game
