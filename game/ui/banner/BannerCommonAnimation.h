#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/ui/banner/BannerItem.h"

namespace game {

// The banner carousel of the recruit and shop screens. It has seven slots with one card each. Five cards are
// visible, and the one in the middle is enlarged. The player flicks the carousel or taps a card to bring
// another banner to the middle. After each move, the cards return to their slots and display the next
// banners. With fewer than five banners, the carousel doesn't wrap around.
class BannerCommonAnimation : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using ItemPtr = engine::Ptr<BannerItem>;
    using ImagePtr = engine::Ptr<engine::Image>;

    // Sets up the carousel with its slots (`banners`), the cards in them (`item`) and the page icons
    // (`pageController`). `pageSprite` contains the images for an unselected and a selected page icon.
    // `gachaBannerAction` is called to display the details of the banner in the middle.
    engine::Routine SetUp(std::vector<ObjectPtr> banners, std::vector<ItemPtr> item, int bannerNum,
                          ObjectPtr pageOjbect, std::vector<ImagePtr> pageController,
                          std::vector<engine::SpriteRef> pageSprite,
                          engine::Action<> gachaBannerAction = nullptr);
    // Sets up the carousel with the slots, cards and page icons specified in its prefab.
    engine::Routine SetUp(int bannerNum, engine::Action<> gachaBannerAction = nullptr);
    // Adds the texture of one banner. Must be called once per banner, in the order of their IDs. Pass null if
    // the texture failed to load.
    void AddTexture(engine::TextureRef texture);
    // Updates the carousel in every frame until the routine is stopped. Starts a move when the player flicks,
    // and calls `finishAction` when a move has ended.
    engine::Routine StartBannerAnimationCheck(engine::Action<> finishAction);

    // Move the carousel by one or two banners. Moving to the left brings the next banners to the middle,
    // moving to the right the previous ones. Ignored during another move.
    void OneLeftMove(float speed);
    void OneRightMove(float speed);
    void DoubleLeft();
    void DoubleRight();
    void MiddleButton() {}
    // Moves the carousel after a tap. `destination` is 0 for the previous banner, 1 for the next one, 2 for
    // two banners back, and 3 for two banners forward.
    void OnButton(int destination);

    // Brings banner `pageNum` (starting at 1) to the middle without an animation. Only works while banner 1
    // is in the middle, as it is after SetUp.
    void ResetBanner(int pageNum);
    // Moves all cards back to their slots, and displays the details of the banner in the middle.
    void ResetBannerInfo();

    const ItemPtr& GetMiddleBannerItem() const { return Item[Middle()]; }
    void SetPageIcon(int pageNumber);  // marks the icon of a page as selected; pages start at 1
    static engine::Routine CloseFade(engine::Ptr<engine::CanvasGroup> fadeIn,
                                     engine::Ptr<engine::CanvasGroup> fadeOut);

    void FlickAreaIsEnter() { FlickAreaEnter = true; }
    void FlickAreaIsExit() { FlickAreaEnter = false; }
    void FlickCheck();
    bool IsMoving() const { return LeftMove || RightMove; }
    // True if the current touch has been recognized as a flick and must not be treated as a tap as well.
    bool FlickIsOK = false;

private:
    static constexpr float DoubleMoveSpeed = 1.8f;
    static constexpr int FlickDifferenceValue = 30;  // minimum length of a flick, in screen pixels

    bool IsFlick() const;
    std::size_t Middle() const { return Banners.size() / 2; }
    std::size_t LeftBannerIndex() const { return Middle() - (Banners.size() - 2) / 2; }
    bool WrapsAround() const { return game::WrapsAround(Item, MaxBannerNum); }
    // Returns true if the carousel can move by the given number of banners.
    bool CanMove(CarouselDirection direction, int bannerCount) const;
    void ShowPageIcons();
    void AssignIDs();
    int InitialIDOf(std::size_t slot) const;
    void Move(CarouselDirection direction, float speed);
    void FinishMove(const engine::Action<>& finishAction);
    void UpdateCards();
    void BannerTemplateReset();
    engine::Routine DrawIndexChange(std::size_t index);

    std::vector<ObjectPtr> Banners;
    std::vector<ItemPtr> Item;
    std::vector<glm::vec3> BannerInitPos;  // positions of the slots
    BannerItem::Textures TopBannerTextures;
    std::vector<ImagePtr> PageController;
    std::vector<engine::SpriteRef> PageSprite;
    ObjectPtr PageObject;
    int MaxBannerNum = 5;  // number of banners
    engine::Action<> BannerChangeAction;

    bool LeftMove = false, RightMove = false;
    bool DoubleMoveLeft = false, DoubleMoveRight = false;
    bool ISFilck = false;         // true while the current touch may still become a flick
    bool FlickAreaEnter = false;  // true while the finger is on the carousel
    glm::vec3 TouchStartPos{0};

    BOOST_DESCRIBE_CLASS(BannerCommonAnimation, (engine::Component),
                         (DoubleRight, DoubleLeft, MiddleButton, OnButton, FlickAreaIsEnter, FlickAreaIsExit),
                         (), (Banners, Item, PageController, PageSprite, PageObject, BannerChangeAction))
};

}  // namespace game
