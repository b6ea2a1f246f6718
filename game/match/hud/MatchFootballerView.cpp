/*
 * Fills a footballer's panel from his match data. Name and position are set at once, while the
 * portrait arrives later through an asset load. Show sets the shirt sprite before it calls
 * ShowPortrait, because that method hides and reveals shirt and portrait together.
 */
#include "game/match/hud/MatchFootballerView.h"

#include "engine/core/Register.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/models/FootballerAssets.h"
#include "game/ui/design/FootballerPositionTypeExtensions.h"
#include "game/ui/design/TextSetter.h"

namespace game {

void MatchFootballerView::Show(const MatchFootballerInfo& info) {
    if (Shirt) Shirt->SetSprite(FootballerAssets::ShirtForPortrait(info.UniformTextureID));
    ShowPortrait(info.ID);
    if (FootballerNameText) FootballerNameText->SetText(info.ShortName());
    if (PositionText) ShowPosition(PositionText, info.Position());
}

void MatchFootballerView::ShowPortrait(int footballerID) {
    // Stops the load for the previous footballer, whose late image could otherwise replace the new
    // one.
    portraitLoad.Stop();
    auto setOpacity = [this](float opacity) {
        // An image without a sprite stays transparent even at opacity 1, so it doesn't appear as a
        // blank rectangle.
        for (const auto& image : {FootballerIcon, Shirt})
            if (image) image->SetColor({1, 1, 1, image->GetSprite() ? opacity : 0});
    };
    setOpacity(0);

    const FootballerMaster card = FootballerDatabase::Get(footballerID);
    // Without an icon name nothing is loaded, and both the portrait and the shirt stay hidden.
    if (card.IconName.empty()) return;
    engine::Action<engine::SpriteRef> finished(this, [this, setOpacity](engine::SpriteRef sprite) {
        FootballerIcon->SetSprite(sprite);
        setOpacity(1);
    });
    portraitLoad = StartRoutine(AssetBundleManager::Instance()->LoadAsset<engine::SpriteRef>(
        AssetBundleLoadType::COMMON, card.IconName, Object(), finished));
}

void MatchFootballerView::ShowPosition(const engine::Ptr<engine::Text>& text,
                                       FootballerPositionType position) {
    // None clears the text, but the colour is still set.
    const bool isKnown = position != FootballerPositionType::None;
    text->SetText(isKnown ? TextManager::Instance().GetString(GetLabel(position)) : "");
    TextSetter::SetColor(text, FootballerPositionTypeExtensions::GetColorType(position));
}

REGISTER_COMPONENT(MatchFootballerView)

}  // namespace game
