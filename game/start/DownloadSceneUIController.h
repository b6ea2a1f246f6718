#pragma once
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Text.h"
#include "game/ui/screens/TipsLoadUIController.h"

namespace game {

// The tips that turn past during a download: a row of pictures of which the middle one is large, and two
// lines of text that belong to it. The pictures are slots with fixed places; a step moves each to its
// neighbour's place, and then the slots stand where they were and show the next tips.
class DownloadSceneUIController : public engine::Component {
public:
    static constexpr int MaxBannerNum = 5;  // tips
    static constexpr const char *TopTipsAnimationName = "Line1Animation",
                                *UnderTipsAnimationName = "Line1Animation 1";

    engine::Routine TipsLoop();  // a step whenever both lines have been shown
    void OneLeftMove(float speed);
    void OneRightMove(float speed);

    void OnCreated() override;
    void OnFrame() override;

    int MiddleTip() const { return Item[MiddleBannerPrefabIndex]->ID; }

private:
    int Count() const { return static_cast<int>(Item.size()); }
    void BannerIDInit();
    void SetBothSide();
    void BannerPrefabReset();
    // More places than tips: then the same tips change places instead of coming anew.
    bool IsSwapping() const { return MaxBannerNum < MaxDrawBannerInScreen; }

    std::vector<engine::Ptr<engine::SceneObject>> Banners;  // the slots from left to right
    std::vector<engine::Ptr<TipsItem>> Item;                // their pictures
    std::vector<engine::SpriteRef> TipsSprites;
    engine::Ptr<engine::Text> TopTipsText, UnderTipsText;
    std::vector<engine::Ptr<engine::ClipPlayer>> TipsAnimation;  // of the upper and the lower line

    int MaxDrawBannerInScreen = 0, LeftBannerIndex = 0, MiddleBannerPrefabIndex = 0;
    std::vector<std::string> TipsTopTexts, TipsUnderTexts;
    bool LeftMove = false, RightMove = false;

    BOOST_DESCRIBE_CLASS(DownloadSceneUIController, (engine::Component), (), (),
                         (Banners, Item, TipsSprites, TopTipsText, UnderTipsText, TipsAnimation))
};

}  // namespace game
