/*
 * Fills in one draw button from a Draw, and hides the whole object when its GachaId is 0.
 */
#include "game/recruit/GachaDrawButton.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {

void GachaDrawButton::Show(const GachaEventList::Draw& draw, bool showsBonus) {
    const bool exists = draw.GachaId != 0;
    Object()->SetActive(exists);
    if (!exists) return;
    CountText->SetText(draw.DrawCount == 1 ? TextOf("GACHA_DRAW_ONE")
                                           : TextOf("GACHA_DRAW_MANY", draw.DrawCount));
    // BonusCount is the lot size minus 10, so a lot of 11 gives "+1", while 10 or fewer hides the
    // tag.
    BonusTag->SetActive(showsBonus && draw.BonusCount > 0);
    BonusText->SetText("+" + std::to_string(draw.BonusCount));

    Price->SetText(Utility::Separate(draw.Cost));
    const bool hasCurrency = draw.CostID != 0;
    CostImage->Object()->SetActive(hasCurrency);
    if (hasCurrency) CostImage->Show(draw.CostID);
}

REGISTER_COMPONENT(GachaDrawButton)

}  // namespace game
