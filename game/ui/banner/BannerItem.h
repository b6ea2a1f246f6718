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

    void SetTexture(const Textures& textures);
    void ShowTexture(const engine::TextureRef& texture);  // of another banner than its own
    void Show(bool visible);
    void CheckID(bool loading);                            // whether it shows, and that its picture loads
    void SetAnimation(bool move, int index, float speed);  // to the slot on its right, or from there
    void SetBannerFrame(bool flag);
    void SetBannerLoading();  // the picture could not be loaded
    bool IsMoving() const { return BannerAnimation->IsPlaying(); }

    void OnCreated() override;

private:
    engine::Ptr<engine::RawImage> BannerIcon;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;
    engine::Ptr<engine::SceneObject> BannerFrame;  // of the card in the middle
    engine::Ptr<engine::SceneObject> LoadingTemplate, ProblemLoadingTemplate;
    engine::Color HideColor{1, 1, 1, 0}, ShowColor{1, 1, 1};

    BOOST_DESCRIBE_CLASS(BannerItem, (engine::Component), (), (),
                         (BannerIcon, BannerAnimation, BannerFrame, LoadingTemplate, ProblemLoadingTemplate,
                          HideColor, ShowColor))
};

}  // namespace game
