#pragma once
#include "engine/ui/RawImage.h"
#include "game/recruit/GachaDrawButton.h"
#include "game/recruit/GachaFootballerCard.h"
#include "game/ui/banner/BannerCommonAnimation.h"

namespace game {

// Displays the recruitment campaigns: a carousel with a card for each campaign, and the details of the
// campaign in the middle.
class GachaUIController : public engine::Component {
public:
    // Starts with the campaign `nowBannerID`, if it exists.
    engine::Routine SetUp(std::vector<GachaEventList> events, int nowBannerID);
    // Loads the campaigns' images. Returns when the images that are visible first have been loaded, or after
    // LongestWait. Images that are still missing at that time are replaced by a notice.
    engine::Routine LoadBannerImages();

    // Returns the displayed campaign, or null if there are none. While the carousel is moving, this is still
    // the previous campaign.
    const GachaEventList* Shown() const { return shown < EventList.size() ? &EventList[shown] : nullptr; }

    engine::Ptr<BannerCommonAnimation> BannerAnimationController;
    engine::Ptr<GachaDrawButton> SimpleGachaButton, DozenGachaButton;

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using TextPtr = engine::Ptr<engine::Text>;
    static constexpr double LongestWait = 10;  // in seconds

    engine::Routine LoadBannerImage(std::size_t index);
    engine::Routine LoadAll();
    void SetBannerImage();
    void SetEventInfo();  // called when another campaign has moved to the middle
    void ShowEvent();
    void SetPickupInfo(const GachaEventList& event);

    engine::Ptr<engine::RawImage> BannerViewImage;
    ObjectPtr LoadingProblem, Arrows;
    TextPtr GachaEventTitle, GachaEventDate;

    // Featured footballer with his skills, or featured item
    ObjectPtr FootballerBlock, FootballerSkills, ItemBlock;
    engine::Ptr<GachaFootballerCard> FootballerCard;
    TextPtr ItemNameText, ItemDescriptionText;

    std::vector<GachaEventList> EventList;
    BannerItem::Textures UnderBannerTextures;  // one for each campaign; null until loaded
    std::size_t shown = 0;
    engine::RoutineHandle loading;
    bool areFirstLoaded = false;

    BOOST_DESCRIBE_CLASS(GachaUIController, (engine::Component),
                         (BannerAnimationController, SimpleGachaButton, DozenGachaButton), (),
                         (BannerViewImage, LoadingProblem, Arrows, GachaEventTitle, GachaEventDate,
                          FootballerBlock, FootballerSkills, ItemBlock, FootballerCard, ItemNameText,
                          ItemDescriptionText))
};

}  // namespace game
