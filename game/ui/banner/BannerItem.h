#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/RawImage.h"

namespace game {

// A card of the banner carousel, which displays one banner.
class BannerItem : public engine::Component {
public:
    using Textures = std::vector<engine::TextureRef>;

    int ID = 0;  // ID of the displayed banner, starting at 1; set by the carousel

    // Displays the banner with this ID, or nothing if it is 0. Displays a loading icon if the list doesn't
    // contain the texture yet, and an error icon if the texture is null.
    void Show(int id, const Textures& textures);
    // Animates the card from slot `index` to the next slot on the right, or back if `move` is false.
    void SetAnimation(bool move, int index, float speed);
    void SetBannerFrame(bool flag);
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;
    engine::Ptr<engine::SceneObject> BannerFrame;  // visible while the card is in the middle
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;

    BOOST_DESCRIBE_CLASS(BannerItem, (engine::Component), (), (),
                         (BannerIcon, BannerAnimation, BannerFrame, LoadingTemplate, ProblemLoadingTemplate))
};

}  // namespace game
