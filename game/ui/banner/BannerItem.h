#pragma once
#include <vector>

#include "engine/ui/RawImage.h"
#include "game/ui/banner/CarouselItem.h"

namespace game {

// A card of the banner carousel. Displays one banner at a time.
class BannerItem : public CarouselItem {
public:
    using Textures = std::vector<engine::TextureRef>;

    // Displays the banner with the given ID, or nothing if the ID is 0. Displays a loading icon if `textures`
    // doesn't contain the banner yet, or an error icon if its texture is null.
    void Show(int id, const Textures& textures);
    void SetBannerFrame(bool flag);  // never shows a frame on a card without a banner
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    // Frame around the card, visible while the card is in the middle of the carousel.
    engine::Ptr<engine::SceneObject> BannerFrame;
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;
    engine::Ptr<engine::SceneObject> Arrow;  // optional; moves the carousel, visible if the card has a banner

    BOOST_DESCRIBE_CLASS(BannerItem, (CarouselItem), (), (),
                         (BannerIcon, BannerFrame, LoadingTemplate, ProblemLoadingTemplate, Arrow))
};

}  // namespace game
