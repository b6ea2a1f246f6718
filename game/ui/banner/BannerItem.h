#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/RawImage.h"

namespace game {

// A card of the banner carousel. Displays one banner at a time.
class BannerItem : public engine::Component {
public:
    using Textures = std::vector<engine::TextureRef>;

    // ID of the displayed banner, starting at 1. 0 for an empty card, and for the outermost cards of a
    // carousel that wraps around. Set by the carousel.
    int ID = 0;

    // Displays the banner with the given ID, or nothing if the ID is 0. Displays a loading icon if `textures`
    // doesn't contain the banner yet, or an error icon if its texture is null.
    void Show(int id, const Textures& textures);
    // If `move` is true, moves the card from slot `index` to slot `index` + 1. Otherwise, moves it from slot
    // `index` + 1 to slot `index`.
    void SetAnimation(bool move, int index, float speed);
    void SetBannerFrame(bool flag);
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;
    // Frame around the card, visible while the card is in the middle of the carousel.
    engine::Ptr<engine::SceneObject> BannerFrame;
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;

    BOOST_DESCRIBE_CLASS(BannerItem, (engine::Component), (), (),
                         (BannerIcon, BannerAnimation, BannerFrame, LoadingTemplate, ProblemLoadingTemplate))
};

}  // namespace game
