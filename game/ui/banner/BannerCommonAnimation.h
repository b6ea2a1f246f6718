#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/ui/banner/BannerItem.h"

namespace game {

// The carousel of the recruit and shop screens: seven slots, the one in the middle large. Arrows and flicks
// move it by one banner or two. The cards never leave their slots for good: after their clips all snap back
// and take the next banners. With fewer banners than slots that show, they stand from the middle on to the
// right and don't go round.
class BannerCommonAnimation : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using ItemPtr = engine::Ptr<BannerItem>;
    using ImagePtr = engine::Ptr<engine::Image>;

    // Seven slots with their cards, one page icon a banner, its pictures off and on, and what to do when the
    // carousel was set to a banner.
    engine::Routine SetUp(std::vector<ObjectPtr> banners, std::vector<ItemPtr> item, int bannerNum,
                          ObjectPtr pageOjbect, std::vector<ImagePtr> pageController,
                          std::vector<engine::SpriteRef> pageSprite,
                          engine::Action<> gachaBannerAction = nullptr);
    engine::Routine SetUp(int bannerNum,  // with the slots, cards and pages of its prefab
                          engine::Action<> gachaBannerAction = nullptr);
    void AddPicture(engine::TextureRef picture);  // of the next banner, or nothing when it can't be had
    // Never ends: finishes the moves and watches the finger. Calls back after each move.
    engine::Routine StartBannerAnimationCheck(engine::Action<> finishAction);

    // Refused while a move runs. Left: the next banner comes to the middle.
    void OneLeftMove(float speed);
    void OneRightMove(float speed);
    void DoubleLeft();
    void DoubleRight();
    void MiddleButton() {}
    // The buttons over the cards: 0 the banner before, 1 the next one, 2 and 3 two banners that way.
    void OnButton(int destination);

    void ResetBanner(int pageNum);  // jumps there from the first banner, which is 1
    void ResetBannerInfo();

    const ItemPtr& GetMiddleBannerItem() const { return Item[Middle()]; }
    void SetPageIcon(int pageNumber);
    static engine::Routine CloseFade(engine::Ptr<engine::CanvasGroup> fadeIn,
                                     engine::Ptr<engine::CanvasGroup> fadeOut);

    void FlickAreaIsEnter() { FlickAreaEnter = true; }
    void FlickAreaIsExit() { FlickAreaEnter = false; }
    void FlickCheck();
    bool FlickIsOK = false;  // the present touch was a flick: the screen's buttons ignore it

private:
    static constexpr float DoubleMoveSpeed = 1.8f;
    static constexpr int FlickDifferenceValue = 30;  // pixels

    std::size_t Middle() const { return Banners.size() / 2; }
    std::size_t LeftBannerIndex() const { return Middle() - (Banners.size() - 2) / 2; }
    bool GoesRound() const { return MaxBannerNum >= static_cast<int>(Banners.size()) - 2; }
    bool IsMoving() const { return LeftMove || RightMove; }
    bool IsEndAt(bool left, int steps) const;  // no banner that far on that side
    void GiveIDs();
    int FirstIDOf(std::size_t slot) const;
    int Following(int id, int step) const;  // going round
    void ShiftLeft();
    void ShiftRight();
    void FinishMove(const engine::Action<>& finishAction);
    void ShowPictures();
    void BannerTemplateReset();
    engine::Routine DrawIndexChange(std::size_t index);

    std::vector<ObjectPtr> Banners;
    std::vector<ItemPtr> Item;
    std::vector<glm::vec3> BannerInitPos;
    BannerItem::Textures TopBannerTextures;
    std::vector<ImagePtr> PageController;
    std::vector<engine::SpriteRef> PageSprite;
    ObjectPtr PageObject;
    int MaxBannerNum = 5;
    engine::Action<> BannerChangeAction;

    bool LeftMove = false, RightMove = false;
    bool DoubleMoveLeft = false, DoubleMoveRight = false;
    bool ISFilck = false, FlickAreaEnter = false;
    glm::vec3 TouchStartPos{0};

    BOOST_DESCRIBE_CLASS(BannerCommonAnimation, (engine::Component),
                         (DoubleRight, DoubleLeft, MiddleButton, OnButton, FlickAreaIsEnter, FlickAreaIsExit),
                         (), (Banners, Item, PageController, PageSprite, PageObject, BannerChangeAction))
};

}  // namespace game
