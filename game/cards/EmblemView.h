#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "game/cards/EmblemEffectController.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// Shows the emblem of a club, optionally with a sparkle effect. Invalid IDs are ignored. The emblem is hidden
// while loading, so a reused list row never shows the emblem of its previous club.
class EmblemView : public engine::Component {
public:
    static constexpr const char* EmblemPath = "icon/emblem/tx_emblem_{0:D4}.png";
    static constexpr const char* BannerEmblemPath = "icon/emblem/tx_audience_bunner_emblem_{0:D4}.png";

    // Loads the emblem. `depthType` selects the render layer; Non keeps the current one.
    void SetUp(int emblemID, CameraSetter::DepthType depthType);
    void SetUpAndSizeSet(int emblemID, float size, CameraSetter::DepthType depthType);
    // Loads the version of the emblem for banners in the stands. Returns null if it is missing.
    engine::Task<engine::TextureRef> SetupBannerEmblemSprite(int emblemID);

    void EffectEnabled(bool effectEnabled);  // switches the sparkle effect on or off
    // Returns the sparkle effect that all emblems share. Creates it if necessary.
    static const engine::Ptr<EmblemEffectController>& GetEffectController();

    engine::SpriteRef EmblemSprite;
    engine::TextureRef BannerEmblemTexture;
    bool IsLoading = false;

    void OnDestroyed() override { EffectEnabled(false); }

private:
    void LoadEmblem(int emblemID);
    void SetLoading(bool isLoading);

    engine::Ptr<engine::Image> EmblemImage;
    engine::Ptr<engine::RawImage> RenderTextureRawImage;
    engine::Ptr<engine::SceneObject> LoadingIndicator;
    engine::RoutineHandle load;
    bool isSparkling = false;

    static inline engine::Ptr<EmblemEffectController> EffectController;
    static inline int sparklingViewCount = 0;  // number of emblems that show the sparkle effect

    BOOST_DESCRIBE_CLASS(EmblemView, (engine::Component), (), (),
                         (EmblemImage, RenderTextureRawImage, LoadingIndicator))
};

}  // namespace game
