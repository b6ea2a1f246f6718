#pragma once
#include "engine/ui/RawImage.h"
#include "game/recruit/GachaDrawButton.h"
#include "game/recruit/GachaFootballerCard.h"
#include "game/ui/banner/BannerCommonAnimation.h"

namespace game {

// Displays the recruitment campaigns: a carousel with a card for each campaign, and the details of the
// campaign in the middle of the carousel.
class GachaUIController : public engine::Component {
public:
    // Initially displays the campaign with the ID `nowBannerID` or, if it doesn't exist, the first campaign.
    engine::Routine SetUp(std::vector<GachaEventList> campaigns, int nowBannerID);

    // Loads the campaigns' images. Completes when all cards and the first background have been loaded, or
    // after MaxWaitSeconds. If the background is still missing by then, a notice is displayed instead.
    engine::Routine LoadBannerImages();

    // Returns the displayed campaign, or null if there are no campaigns. While the carousel is moving, this
    // is still the previous campaign.
    const GachaEventList* CurrentCampaign() const {
        return currentIndex < EventList.size() ? &EventList[currentIndex] : nullptr;
    }
    // Returns the campaign in the middle of the carousel, or null if there is none. After a move, its details
    // aren't displayed until ResetBannerInfo has been called.
    const GachaEventList* MiddleCampaign() const;

    engine::Ptr<BannerCommonAnimation> BannerAnimationController;
    engine::Ptr<GachaDrawButton> SimpleGachaButton, DozenGachaButton;

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using TextPtr = engine::Ptr<engine::Text>;
    static constexpr double MaxWaitSeconds = 10;

    engine::Routine LoadBannerImage(std::size_t index);
    engine::Routine LoadAll();
    void SetBannerImage();
    void SetEventInfo();  // displays the campaign in the middle of the carousel
    void ShowCampaign();
    void SetPickupInfo(const GachaEventList& campaign);

    engine::Ptr<engine::RawImage> BannerViewImage;
    ObjectPtr LoadingProblem;
    TextPtr GachaEventTitle, GachaEventDate;

    // Widgets for the campaign's featured footballer and his skills, or for its featured item
    ObjectPtr FootballerBlock, FootballerSkills, ItemBlock;
    engine::Ptr<GachaFootballerCard> FootballerCard;
    TextPtr ItemNameText, ItemDescriptionText;

    std::vector<GachaEventList> EventList;
    BannerItem::Textures UnderBannerTextures;  // one for each campaign; null until loaded
    std::size_t currentIndex = 0;              // index of the displayed campaign
    engine::RoutineHandle loading;
    bool areFirstImagesLoaded = false;  // true when the initially visible images have been loaded

    BOOST_DESCRIBE_CLASS(GachaUIController, (engine::Component),
                         (BannerAnimationController, SimpleGachaButton, DozenGachaButton), (),
                         (BannerViewImage, LoadingProblem, GachaEventTitle, GachaEventDate, FootballerBlock,
                          FootballerSkills, ItemBlock, FootballerCard, ItemNameText, ItemDescriptionText))
};

}  // namespace game
