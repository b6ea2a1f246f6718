/*
 * Shows coins and cash at once from the component's own sprites, and treats every other item ID as
 * a ticket whose image has to be loaded first.
 */
#include "game/cards/CostIcon.h"

#include "engine/core/Register.h"
#include "game/assets/LoadImage.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/design/ColorType.h"

namespace game {

void CostIcon::Show(int itemID) {
    // An earlier ticket that finished loading later would otherwise replace the new icon.
    load.Stop();
    const bool isTicket = itemID != Coins && itemID != Cash;
    const ColorType color = itemID == Coins ? ColorType::Common_Title : ColorType::Common_Text;
    Icon->SetColor(ColorTypeExtensions::GetColor(color));
    Icon->transform().SetLocalScale(glm::vec3(isTicket ? TicketScale : 1));
    Icon->SetEnabled(!isTicket);  // the image of a ticket is hidden until it is loaded

    if (isTicket)
        load = LoadImage(Icon, ItemDatabase::Get(itemID).IconName + "_m.png");
    else
        Icon->SetSprite(Sprites[static_cast<std::size_t>(itemID) - 1]);
}

REGISTER_COMPONENT(CostIcon)

}  // namespace game
