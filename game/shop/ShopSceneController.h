#pragma once
#include "game/net/ShopRecords.h"
#include "game/ui/banner/BannerCommonAnimation.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The item shop: a carousel of categories, and the offers in the category in the middle.
class ShopSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

private:
    using Categories = List<ShopCategoryListData>;

    engine::Task<bool> LoadShopListAPI();
    engine::Routine LoadBanners();
    std::shared_ptr<ShopCategoryListData> GetMiddleCategory() const;
    void ChangeBannerAction();
    engine::Routine ChangeItemList();
    engine::Routine ShowItemList();

    void OnClickBuyButton(int itemSetID);
    engine::Routine Buy(int itemSetID);
    engine::Routine RequestExpirationDialog(std::string text);
    void UpdateBanner(const Categories& categories);

    engine::Ptr<BannerCommonAnimation> Carousel;
    engine::Ptr<engine::SceneObject> MiddelBlock;
    engine::Ptr<engine::Text> ShopBannerTitleText, ShopExpireTimeText;
    engine::Ptr<RowListSetPool> RowList;

    Categories CategoryList;                      // in banner order
    std::shared_ptr<ShopCategoryListData> shown;  // the category in the list; the carousel may have moved on
    engine::RoutineHandle listing;

    BOOST_DESCRIBE_CLASS(ShopSceneController, (SceneBase), (), (),
                         (Carousel, MiddelBlock, ShopBannerTitleText, ShopExpireTimeText, RowList))
};

}  // namespace game
