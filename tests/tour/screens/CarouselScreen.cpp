/*
 * Creates seven banner cards at fixed positions, hands them to the carousel together with the page
 * dots, and then gives it one texture per banner. The setup is a routine, because it has to wait
 * for the carousel between these steps; the button handlers only forward moves.
 */
#include "tests/tour/screens/CarouselScreen.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/resources/Resources.h"

using game::BannerItem;

void CarouselScreen::OnFirstFrame() { StartRoutine(Begin()); }

engine::Routine CarouselScreen::Begin() {
    // The slots are symmetric around the center: the middle one is 288 away from its neighbors,
    // the outer ones 239 apart.
    const glm::vec2 positions[] = {{-766, 0}, {-527, 0}, {-288, 0}, {0, 0}, {288, 0}, {527, 0}, {766, 0}};
    std::vector<engine::Ptr<engine::SceneObject>> slots;
    std::vector<engine::Ptr<BannerItem>> cards;
    for (glm::vec2 position : positions) {
        auto card = engine::Instantiate<BannerItem>("UI/Banner/Prefabs/BannerItem", Carousel->Object());
        card->transform().SetAnchoredPosition(position);
        slots.push_back(card->Object());
        cards.push_back(card);
    }

    std::vector<engine::Ptr<engine::Image>> pages;
    for (const auto& page : Pages->Children()) pages.push_back(page->Get<engine::Image>());
    std::vector<engine::SpriteRef> dots = {engine::Resources::Sprite("Atlases/Parts/dot"),
                                           engine::Resources::Sprite("Atlases/Parts/dot-on")};

    co_await Carousel->SetUp(slots, cards, BannerNum, Pages, pages, dots);
    for (int i = 1; i <= BannerNum; ++i)
        Carousel->AddTexture(engine::Resources::Texture("Pictures/tip-" + std::to_string(i)));
    Carousel->ResetBannerInfo();
    co_await Carousel->StartBannerAnimationCheck(nullptr);
}

// Any value other than 1 moves by two banners.
void CarouselScreen::OnLeft(int steps) { steps == 1 ? Carousel->OneLeftMove(1) : Carousel->DoubleLeft(); }
void CarouselScreen::OnRight(int steps) { steps == 1 ? Carousel->OneRightMove(1) : Carousel->DoubleRight(); }

REGISTER_COMPONENT(CarouselScreen)
