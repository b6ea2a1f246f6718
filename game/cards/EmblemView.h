#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "game/cards/EmblemEffectController.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// The emblem of a club, on request with a sparkle over it. An id that is none leaves it as it is. While one
// loads nothing is seen, so that a list never shows the emblem of the row before.
class EmblemView : public engine::Component {
public:
    static constexpr const char* EmblemPath = "icon/emblem/tx_emblem_{0:D4}.png";
    static constexpr const char* BannerEmblemPath = "icon/emblem/tx_audience_bunner_emblem_{0:D4}.png";

    void SetUp(int emblemID, CameraSetter::DepthType depthType);  // to that layer, unless it is Non
    void SetUpAndSizeSet(int emblemID, float size, CameraSetter::DepthType depthType);
    // The cloth with that emblem, for the stands; nothing when there is none.
    engine::Answer<engine::TextureRef> SetupBannerEmblemSprite(int emblemID);

    void EffectEnabled(bool effectEnabled);
    // The sparkle that all emblems share. It is there as long as one of them shows it.
    static const engine::Ptr<EmblemEffectController>& GetEffectController();

    engine::SpriteRef EmblemSprite;
    engine::TextureRef BannerEmblemTexture;
    bool IsLoading = false;

    void OnDestroyed() override { EffectEnabled(false); }

private:
    engine::Ptr<engine::Image> EmblemImage;
    engine::Ptr<engine::RawImage> RenderTextureRawImage;
    engine::Ptr<engine::SceneObject> LoadingIndicator;
    engine::RoutineHandle load;
    bool isSparkling = false;

    static inline engine::Ptr<EmblemEffectController> EffectController;
    static inline int sparkling = 0;  // views

    BOOST_DESCRIBE_CLASS(EmblemView, (engine::Component), (), (),
                         (EmblemImage, RenderTextureRawImage, LoadingIndicator))
};

}  // namespace game
