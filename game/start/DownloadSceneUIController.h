#pragma once
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Text.h"
#include "game/ui/screens/TipsLoadUIController.h"

namespace game {

// The carousel of tips on the download screen: a row of images with a large one in the middle, and two lines
// of text about this image. Each image is displayed in a slot. To show the next tip, all slots glide to the
// side by one position, then jump back and display the next images.
class DownloadSceneUIController : public engine::Component {
public:
    static constexpr int MaxBannerNum = 5;  // number of tips; despite the name, not a maximum
    static constexpr const char *TopTipsAnimationName = "Line1Animation",
                                *UnderTipsAnimationName = "Line1Animation 1";

    engine::Routine TipsLoop();  // displays one tip after another, in an endless loop
    void OneLeftMove(float speed);
    void OneRightMove(float speed);

    void OnCreated() override;
    void OnFrame() override;

    int MiddleTip() const { return Item[MiddleBannerPrefabIndex]->ID; }

private:
    int SlotCount() const { return static_cast<int>(Item.size()); }
    void BannerIDInit();
    void SetBothSide();
    void BannerPrefabReset();
    engine::Routine WaitForText();
    void Move(CarouselDirection direction, float speed);
    void SortSlots(int shift);

    std::vector<engine::Ptr<engine::SceneObject>> Banners;  // the slots of the carousel, from left to right
    std::vector<engine::Ptr<TipsItem>> Item;                // the image in each slot of the carousel
    std::vector<engine::SpriteRef> TipsSprites;
    engine::Ptr<engine::Text> TopTipsText, UnderTipsText;
    std::vector<engine::Ptr<engine::ClipPlayer>> TipsAnimation;  // for the upper and the lower line of text

    int MaxDrawBannerInScreen = 0;                         // number of visible slots
    int LeftBannerIndex = 0, MiddleBannerPrefabIndex = 0;  // the leftmost visible slot, and the middle one
    std::vector<std::string> TipsTopTexts, TipsUnderTexts;
    bool LeftMove = false, RightMove = false;

    BOOST_DESCRIBE_CLASS(DownloadSceneUIController, (engine::Component), (), (),
                         (Banners, Item, TipsSprites, TopTipsText, UnderTipsText, TipsAnimation))
};

}  // namespace game
