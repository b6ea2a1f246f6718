#pragma once
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/net/ShopMessages.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// The shop of a limited-time event, which opens on the home screen.
class ShopEventDialog : public ButtonDialog {
public:
    // Opens the shop and returns when the player closes it. If the event is over, displays a message instead.
    static engine::Routine Open(int categoryID);

private:
    using CategoryInfo = MessageGetEventShopList::CategoryInfo;

    void BaseViewSet();  // displays the name, the period and the banner of the event
    engine::Routine LoadBanner();
    engine::Routine CreateDetailsList();  // lists the offers
    void OnClickBuyButton(int itemSetID);
    engine::Routine Buy(int itemSetID);
    void ReplaceOffers(const List<ShopItemListData>& updatedOffers);

    engine::Ptr<engine::Text> EventNameText, EventDateText;
    engine::Ptr<engine::RawImage> BannerImage;
    ObjectPtr BannerLoading;
    engine::Ptr<RowListSetPool> RowList;

    std::shared_ptr<CategoryInfo> category;  // the event and its offers

    BOOST_DESCRIBE_CLASS(ShopEventDialog, (ButtonDialog), (), (),
                         (EventNameText, EventDateText, BannerImage, BannerLoading, RowList))
};

}  // namespace game
