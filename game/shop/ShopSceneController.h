#pragma once
#include "game/net/ShopRecords.h"
#include "game/ui/banner/BannerCommonAnimation.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The item shop screen: a carousel with a banner for each category, and a list of the offers in the category
// whose banner is in the middle.
class ShopSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    using Categories = List<ShopCategoryListData>;

    engine::Task<bool> LoadShopListAPI();
    engine::Routine LoadBanners();
    std::shared_ptr<ShopCategoryListData> GetMiddleCategory() const;
    void ChangeBannerAction();
    void ShowCategory();
    engine::Routine SwitchItemList();
    engine::Routine ShowItemList();
    void ShowOffer(int index, engine::Ptr<engine::SceneObject> row);

    void OnClickBuyButton(int itemSetID);
    engine::Routine Buy(int itemSetID);
    engine::Routine RequestExpirationDialog(std::string text);
    void UpdateBanner(const Categories& updatedCategories);

    engine::SpriteRef ShopBackgournd;
    engine::Ptr<BannerCommonAnimation> Carousel;
    engine::Ptr<engine::SceneObject> MiddelBlock;
    engine::Ptr<engine::Text> ShopBannerTitleText, ShopExpireTimeText;
    engine::Ptr<RowListSetPool> RowList;

    Categories CategoryList;  // in the order of the banners
    // The category whose offers are listed. While the carousel is moving, it can differ from the category in
    // the middle.
    std::shared_ptr<ShopCategoryListData> listedCategory;
    engine::RoutineHandle listUpdate;

    BOOST_DESCRIBE_CLASS(ShopSceneController, (SceneBase), (), (),
                         (ShopBackgournd, Carousel, MiddelBlock, ShopBannerTitleText, ShopExpireTimeText,
                          RowList))
};

}  // namespace game
