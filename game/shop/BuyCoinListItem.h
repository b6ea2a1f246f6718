#pragma once
#include "engine/core/Action.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/net/ShopRecords.h"

namespace game {

// A row in the coin shop: a pack of coins with its price in the platform's store.
class BuyCoinListItem : public engine::Component {
public:
    void SetupItem(const PremiumItems& item, engine::Action<int> clickAction);
    void OnClickBuyButton() { ClickAction(id); }

private:
    engine::Ptr<engine::Text> TitleText, DescriptionText, CountText, BuyButtonText;
    engine::Ptr<engine::Text> PlusCountText;  // the number of additional free coins
    engine::Ptr<engine::Image> CoinImage;
    engine::Ptr<engine::SceneObject> PlusCountParentObject;

    int id = 0;  // ID of the pack
    engine::Action<int> ClickAction;
    engine::RoutineHandle ProcessCoroutine;  // loads the image

    BOOST_DESCRIBE_CLASS(BuyCoinListItem, (engine::Component), (OnClickBuyButton), (),
                         (TitleText, DescriptionText, CountText, PlusCountText, BuyButtonText, CoinImage,
                          PlusCountParentObject, ClickAction))
};

}  // namespace game
