#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/RawImage.h"

namespace game {

// A card of the banner carousel: shows the banner of its id, or nothing for 0.
class BannerItem : public engine::Component {
public:
    enum class CostType { Non = 0, Coin = 1, Cash = 2, NormalTicket = 4 };
    enum class GachaType { Free, Toll };
    enum class PickUpType { None, Item, Footballer, Mix };
    enum class DescriptionType { Item, Footballer, Mix };
    // What the recruit screen knows of the banner.
    struct BannerInfo {
        int BannerID = 0, SpecialID = 0;
        BannerItem::CostType CostType = BannerItem::CostType::Non;
        BannerItem::CostType DozenCostType = BannerItem::CostType::Non;
        BannerItem::GachaType GachaType = BannerItem::GachaType::Free;
        PickUpType PickType = PickUpType::Footballer;
        int Cost = 0, CostItemID = 0, DozenCost = 0, DozenCostItemID = 0;
        int IsStep = 0;
        std::string EventDate, EventEndDate;
        int SingleGachaLot = 0, DozenGachaLot = 0, DozenGachaLotBouns = 0;
        int PickUpID = 0;
        std::string EventName, EventDescription;
        BannerItem::DescriptionType DescriptionType = BannerItem::DescriptionType::Footballer;
        std::map<std::string, float> GachaWeightDictionary;
    };
    using Textures = std::vector<engine::TextureRef>;

    int ID = 0;  // from 1 on; the carousel gives it
    BannerInfo BannerInfos;

    void SetTexture(const Textures& textures);
    void ShowTexture(const engine::TextureRef& texture);  // of another banner than its own
    void Show(bool visible);
    void CheckID(bool loading);                            // whether it shows, and that its picture loads
    void SetAnimation(bool move, int index, float speed);  // to the slot on its right, or from there
    void SetBannerFrame(bool flag);
    void SetBannerLoading();  // the picture could not be loaded
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;
    engine::Ptr<engine::SceneObject> BannerFrame;  // of the card in the middle
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;
    engine::Color HideColor{1, 1, 1, 0}, ShowColor{1, 1, 1};

    BOOST_DESCRIBE_CLASS(BannerItem, (engine::Component), (), (),
                         (BannerIcon, BannerAnimation, BannerFrame, LoadingTemplate, ProblemLoadingTemplate,
                          HideColor, ShowColor))
};

}  // namespace game
