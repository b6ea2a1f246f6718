/*
 * Fills a shop row from a pack's record and starts loading its image. A row can be set up again
 * for another pack: the ID and click action are replaced together, so the buy button reports the
 * pack that was set last.
 */
#include "game/shop/BuyCoinListItem.h"

#include "engine/core/Register.h"
#include "game/assets/LoadImage.h"
#include "game/core/TextManager.h"
#include "game/shop/PurchaserManager.h"

namespace game {

void BuyCoinListItem::SetupItem(const PremiumItems& item, engine::Action<int> clickAction) {
    id = item.id;
    ClickAction = std::move(clickAction);

    TitleText->SetText(TextOf(item.name_tk));
    DescriptionText->SetText(TextOf(item.description_tk));
    CountText->SetText(std::to_string(item.quantity));
    // A pack with a free_quantity of 0 hides this part, because the text set below would read
    // "+0".
    PlusCountParentObject->SetActive(item.free_quantity > 0);
    PlusCountText->SetText("+" + std::to_string(item.free_quantity));
    BuyButtonText->SetText(PurchaserManager::Instance()->LocalizedPrice(item.id));

    ProcessCoroutine.Stop();  // the row may still be loading the image of another pack
    ProcessCoroutine = LoadImage(CoinImage, item.image_id + ".png");
}

REGISTER_COMPONENT(BuyCoinListItem)

}  // namespace game
