/*
 * Loads a club's emblem asynchronously and shows it once it has arrived. SetUp hides the image and
 * raises IsLoading; either callback, for success or failure, lowers it again through the shared
 * `ended`.
 */
#include "game/models/EmblemView.h"

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"

namespace game {

void EmblemView::SetUp(int emblemID, CameraSetter::DepthType depthType) {
    if (emblemID < 1) return;
    // Ends the previous load first, so that an older emblem can't replace the one requested last.
    load.Stop();
    IsLoading = true;
    if (LoadingIndicator) LoadingIndicator->SetActive(true);
    // Alpha 0 hides the old sprite; after a failed load the image stays invisible.
    EmblemImage->SetColor({1, 1, 1, 0});
    auto ended = [this] {
        IsLoading = false;
        if (LoadingIndicator) LoadingIndicator->SetActive(false);
    };
    engine::Action<engine::SpriteRef> finished(this, [this, ended](engine::SpriteRef sprite) {
        EmblemSprite = sprite;
        EmblemImage->SetSprite(sprite);
        EmblemImage->SetKeepsAspect(true);
        EmblemImage->SetColor({1, 1, 1});
        ended();
    });
    engine::Action<> failed(this, [emblemID, ended] {
        Debug::LogError("エンブレム読み込み失敗", emblemID);
        ended();
    });
    load = StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, Format(EmblemPath, emblemID), EmblemImage->Object(), finished, failed));
    if (depthType != CameraSetter::DepthType::Non)
        EmblemImage->Object()->layer = engine::RenderLayers::Number(GetName(depthType));
}

void EmblemView::SetUpAndSizeSet(int emblemID, float size, CameraSetter::DepthType depthType) {
    SetUp(emblemID, depthType);
    // The size is applied even if SetUp ignored the ID.
    EmblemImage->transform().SetSize({size, size});
}

REGISTER_COMPONENT(EmblemView)

}  // namespace game
