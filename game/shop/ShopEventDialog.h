#pragma once
#include "engine/ui/RawImage.h"
#include "engine/ui/Text.h"
#include "game/net/ShopMessages.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// The shop of an event. Opens in front of the home screen.
class ShopEventDialog : public ButtonDialog {
public:
    static engine::Routine Open(int categoryID);  // returns when closed; shows a message if the event is over

private:
    using CategoryInfo = MessageGetEventShopList::CategoryInfo;

    void BaseViewSet();
    engine::Routine LoadBanner();
    engine::Routine CreateDetailsList();
    void OnClickBuyButton(int itemSetID);
    engine::Routine Buy(int itemSetID);

    engine::Ptr<engine::Text> EventNameText, EventDateText;
    engine::Ptr<engine::RawImage> BannerImage;
    ObjectPtr BannerLoading;
    engine::Ptr<RowListSetPool> RowList;

    std::shared_ptr<CategoryInfo> category;

    BOOST_DESCRIBE_CLASS(ShopEventDialog, (ButtonDialog), (), (),
                         (EventNameText, EventDateText, BannerImage, BannerLoading, RowList))
};

}  // namespace game
