#pragma once
#include "engine/ui/RawImage.h"
#include "game/recruit/GachaDrawButton.h"
#include "game/recruit/GachaFootballerCard.h"
#include "game/ui/banner/BannerCommonAnimation.h"

namespace game {

// Shows the recruit campaigns: a carousel with a card each, and all about the one in the middle.
class GachaUIController : public engine::Component {
public:
    // Begins with the campaign of that id, if there is one.
    engine::Routine SetUp(std::vector<GachaEventList> events, int nowBannerID);
    // Puts the pictures onto the cards, and marks those that are still missing when the player has waited
    // long enough.
    engine::Routine LoadBannerImages();

    // What the player sees, not what the carousel moves to. Nothing without campaigns.
    const GachaEventList* Shown() const { return shown < EventList.size() ? &EventList[shown] : nullptr; }

    engine::Ptr<BannerCommonAnimation> BannerAnimationController;
    engine::Ptr<GachaDrawButton> SimpleGachaButton, DozenGachaButton;

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using TextPtr = engine::Ptr<engine::Text>;
    static constexpr double LongestWait = 10;  // seconds

    engine::Routine LoadBannerImage(std::size_t index);
    engine::Routine LoadAll();
    void SetBannerImage();
    void SetEventInfo();  // another campaign has come to the middle
    void ShowEvent();
    void SetPickupInfo(const GachaEventList& event);

    engine::Ptr<engine::RawImage> BannerViewImage;
    ObjectPtr LoadingProblem, Arrows;
    TextPtr GachaEventTitle, GachaEventDate;

    // The pick-up: a footballer with his skills, or an item.
    ObjectPtr FootballerBlock, FootballerSkills, ItemBlock;
    engine::Ptr<GachaFootballerCard> FootballerCard;
    TextPtr ItemNameText, ItemDescriptionText;

    std::vector<GachaEventList> EventList;
    BannerItem::Textures UnderBannerTextures;  // by campaign; empty while missing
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
