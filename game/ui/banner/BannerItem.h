#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/ui/RawImage.h"

namespace game {

// A card of the banner carousel: shows the banner of its id, or nothing for 0.
class BannerItem : public engine::Component {
public:
    using Textures = std::vector<engine::TextureRef>;

    int ID = 0;  // from 1 on; the carousel gives it

    // The banner of that id; none for 0. A picture that isn't among them yet still loads, one that is missing
    // there can't be had.
    void Show(int id, const Textures& pictures);
    void SetAnimation(bool move, int index, float speed);  // to the slot on its right, or from there
    void SetBannerFrame(bool flag);
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;
    engine::Ptr<engine::SceneObject> BannerFrame;  // of the card in the middle
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;

    BOOST_DESCRIBE_CLASS(BannerItem, (engine::Component), (), (),
                         (BannerIcon, BannerAnimation, BannerFrame, LoadingTemplate, ProblemLoadingTemplate))
};

}  // namespace game
