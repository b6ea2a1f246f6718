/*
 * Loads a flag asynchronously and shows it on a UI image. The footballer's ID leads through the
 * master tables to a person, a country and an icon name, which completes the asset path. One of
 * two callbacks ends the load and clears IsLoading.
 */
#include "game/cards/NationalFlagView.h"

#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/region/CountryDatabase.h"

namespace game {
namespace {

std::string FlagPathOf(int footballerId) {
    const int person = FootballerDatabase::Get(footballerId).PersonId;
    const int country = FootballerPersonDatabase::Get(person).CountryId;
    return Format(NationalFlagView::NationalFlagPath, CountryDatabase::Get(country).IconName);
}

}  // namespace

void NationalFlagView::SetUp(int footballerId, CameraSetter::DepthType depthType) {
    // An ID below 1 leaves the current flag and a load in progress as they are.
    if (footballerId < 1) return;
    // Without this, an earlier load could finish later and put its flag over the new one.
    load.Stop();
    IsLoading = true;
    NationalFlagImage->SetColor({1, 1, 1, 0});  // hides the previous flag

    engine::Action<engine::SpriteRef> finished(this, [this](engine::SpriteRef sprite) {
        NationalFlagSprite = sprite;
        NationalFlagImage->SetSprite(sprite);
        NationalFlagImage->SetColor({1, 1, 1});
        IsLoading = false;
    });
    engine::Action<> failed(this, [this, footballerId] {
        // The image stays transparent, but the load no longer counts as running.
        Debug::LogError("国旗読み込み失敗", footballerId);
        IsLoading = false;
    });
    load = StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, FlagPathOf(footballerId), NationalFlagImage->Object(), finished,
        failed));

    if (depthType != CameraSetter::DepthType::Non)
        NationalFlagImage->Object()->layer = engine::RenderLayers::Number(GetName(depthType));
}

void NationalFlagView::SetUpAndSizeSet(int footballerId, float size, CameraSetter::DepthType depthType) {
    SetUp(footballerId, depthType);
    // The constant ending in X is the height, so a size of 43 gives a flag 43 wide and 32 high.
    NationalFlagImage->transform().SetSize({size, size * NationalFlagBaseSizeX / NationalFlagBaseSizeY});
}

REGISTER_COMPONENT(NationalFlagView)

}  // namespace game
