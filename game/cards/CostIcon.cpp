#include "game/cards/CostIcon.h"

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/design/ColorType.h"

namespace game {

void CostIcon::Show(int itemID) {
    load.Stop();
    const bool isTicket = itemID != Coins && itemID != Cash;
    const ColorType color = itemID == Coins ? ColorType::Common_Title : ColorType::Common_Text;
    Icon->SetColor(ColorTypeExtensions::GetColor(color));
    Icon->transform().SetLocalScale(glm::vec3(isTicket ? TicketScale : 1));
    Icon->SetEnabled(!isTicket);  // the image of a ticket is hidden until it is loaded

    if (isTicket)
        LoadTicketImage(itemID);
    else
        Icon->SetSprite(Sprites[static_cast<std::size_t>(itemID) - 1]);
}

void CostIcon::LoadTicketImage(int itemID) {
    const std::string path = std::string(ItemDatabase::Get(itemID).IconName) + "_m.png";
    engine::Action<engine::SpriteRef> show(this, [this](engine::SpriteRef sprite) {
        Icon->SetSprite(sprite);
        Icon->SetEnabled(true);
    });
    load = StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, path, Object(), show));
}

REGISTER_COMPONENT(CostIcon)

}  // namespace game
