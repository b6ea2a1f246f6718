#include "game/recruit/GachaDrawButton.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"

namespace game {

void GachaDrawButton::Show(const GachaEventList::Draw& draw, bool hasBonus) {
    Object()->SetActive(draw.GachaId != 0);
    if (!draw.GachaId) return;
    Lot->SetText(draw.Lot == 1 ? TextOf("GACHA_DRAW_ONE") : TextOf("GACHA_DRAW_MANY", draw.Lot));
    BounsTag->SetActive(hasBonus && draw.Bouns > 0);
    Bouns->SetText("+" + std::to_string(draw.Bouns));
    Price->SetText(draw.Cost ? Utility::Separate(draw.Cost) : TextOf("GACHA_FREE"));
    CostImage->Object()->SetActive(draw.Cost != 0);
    if (draw.Cost) CostImage->Show(draw.CostID);
}

REGISTER_COMPONENT(GachaDrawButton)

}  // namespace game
