/*
 * Loads club emblems asynchronously and manages the sparkle effect that all views share. Each new
 * load replaces the one in progress, makes the image transparent and ends in one of two callbacks,
 * both of which leave the loading state. Independently of that, a static counter tracks how many
 * views sparkle: the effect is created when a view first needs it and destroyed when the counter
 * returns to 0.
 */
#include "game/cards/EmblemView.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/ui/screens/GameManager.h"

namespace game {

void EmblemView::SetUp(int emblemID, CameraSetter::DepthType depthType) {
    // The current emblem, and even a load in progress, continue unchanged for such an ID.
    if (emblemID < 1) return;
    LoadEmblem(emblemID);

    if (depthType == CameraSetter::DepthType::Non) return;
    const int layer = engine::RenderLayers::Number(GetName(depthType));
    EmblemImage->Object()->layer = layer;
    if (RenderTextureRawImage) RenderTextureRawImage->Object()->layer = layer;
}

void EmblemView::LoadEmblem(int emblemID) {
    // Without this, a slow earlier load could finish after the new one and show the wrong club.
    load.Stop();
    SetLoading(true);
    EmblemImage->SetColor({1, 1, 1, 0});  // hides the previous emblem

    engine::Action<engine::SpriteRef> finished(this, [this](engine::SpriteRef sprite) {
        EmblemSprite = sprite;
        EmblemImage->SetSprite(sprite);
        EmblemImage->SetKeepsAspect(true);
        EmblemImage->SetColor({1, 1, 1});
        SetLoading(false);
    });
    // After a failure the image stays transparent, so an empty space appears instead of the
    // previous club's emblem.
    engine::Action<> failed(this, [this, emblemID] {
        Debug::LogError("エンブレム読み込み失敗", emblemID);
        SetLoading(false);
    });
    load = StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, Format(EmblemPath, emblemID), EmblemImage->Object(), finished, failed));
}

void EmblemView::SetLoading(bool isLoading) {
    IsLoading = isLoading;
    if (LoadingIndicator) LoadingIndicator->SetActive(isLoading);
}

void EmblemView::SetUpAndSizeSet(int emblemID, float size, CameraSetter::DepthType depthType) {
    SetUp(emblemID, depthType);
    EmblemImage->transform().SetSize({size, size});
    if (RenderTextureRawImage) RenderTextureRawImage->transform().SetSize({size, size});
}

engine::Task<engine::TextureRef> EmblemView::SetupBannerEmblemSprite(int emblemID) {
    BannerEmblemTexture = co_await AssetBundleManager::Instance()->LoadAsset<engine::TextureRef>(
        AssetBundleLoadType::COMMON, Format(BannerEmblemPath, emblemID), Object());
    if (!BannerEmblemTexture) Debug::LogError("バナーエンブレム読み込み失敗", emblemID);
    co_return BannerEmblemTexture;
}

// Returns the sparkle effect, and creates it on first use. All emblem views share the effect, so it belongs
// to the GameManager instead of a screen.
const engine::Ptr<EmblemEffectController>& EmblemView::GetEffectController() {
    if (!EffectController)
        EffectController = engine::Instantiate<EmblemEffectController>(
            "UI/Emblem/Prefabs/EmblemEffectCanvasPrefab", GameManager::Instance()->Object());
    return EffectController;
}

// Switches the sparkle effect on or off. The shared effect is destroyed when no emblem needs it any more.
void EmblemView::EffectEnabled(bool effectEnabled) {
    // Repeated calls with the same value stop here, so each view is counted at most once. This
    // also lets OnDestroyed switch the effect off without knowing whether it was on.
    if (!RenderTextureRawImage || isSparkling == effectEnabled) return;
    isSparkling = effectEnabled;
    sparklingViewCount += effectEnabled ? 1 : -1;

    if (effectEnabled) RenderTextureRawImage->SetTexture(GetEffectController()->Texture());
    RenderTextureRawImage->Object()->SetActive(effectEnabled);
    if (sparklingViewCount == 0 && EffectController) engine::Destroy(EffectController->Object());
}

REGISTER_COMPONENT(EmblemView)

}  // namespace game
