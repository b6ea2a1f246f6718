#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/draw/ParticleEffect.h"
#include "engine/ui/Image.h"
#include "game/core/Singleton.h"

namespace game {

// The background that all screens share: a light effect and, in front of it, an optional full-screen image.
// Screens set the image, and GameSceneManager removes it when the screen changes.
class CommonBackgroundController : public Singleton<CommonBackgroundController> {
public:
    void SetEffectVisible(bool visible);
    // Displays an image at its native size. Null removes the current image.
    void SetBackgroundImage(const engine::SpriteRef& image);
    bool EffectVisible() const { return PrivateEffectVisible; }
    bool ImageVisible() const { return PrivateImageVisible; }
    bool InAnimation() const { return AnimeCheck; }

    void OnEnabled() override;
    void OnFrame() override;

private:
    std::vector<engine::Ptr<engine::ParticleEffect>> Particles;
    engine::Ptr<engine::Image> BackgroundImage;
    engine::Ptr<engine::ClipPlayer> Animation;
    bool PrivateEffectVisible = false, PrivateImageVisible = false;
    bool AnimeCheck = false;  // true while the background animation is playing; updated by OnFrame

    BOOST_DESCRIBE_CLASS(CommonBackgroundController, (Singleton<CommonBackgroundController>), (), (),
                         (Particles, BackgroundImage, Animation))
};

}  // namespace game
