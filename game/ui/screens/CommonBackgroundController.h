#pragma once
#include <vector>

#include "engine/anim/ClipPlayer.h"
#include "engine/draw/ParticleEffect.h"
#include "engine/ui/Image.h"
#include "game/core/Singleton.h"

namespace game {

// What is seen behind every screen: a ground with drifting light, and over it the full picture that some
// screens bring along. A screen takes its picture away when it leaves.
class CommonBackgroundController : public Singleton<CommonBackgroundController> {
public:
    void SetEffectVisible(bool visible);
    void SetBackgroundImage(const engine::SpriteRef& image);  // in its own size; none: it goes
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
    bool AnimeCheck = false;  // a clip was started and not yet seen ended

    BOOST_DESCRIBE_CLASS(CommonBackgroundController, (Singleton<CommonBackgroundController>), (), (),
                         (Particles, BackgroundImage, Animation))
};

}  // namespace game
