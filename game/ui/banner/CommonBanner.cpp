/*
 * Replaces the loading icon with the banner image as soon as there is a texture, whether
 * Initialize receives it or a later call of SetRawImage.
 */
#include "game/ui/banner/CommonBanner.h"

#include "engine/core/Register.h"

namespace game {

void CommonBanner::Initialize(int id, const engine::TextureRef& bannerImage, engine::Action<> OnClickAction) {
    Id = id;
    ClickAction = std::move(OnClickAction);
    if (text) text->SetText("");
    SetRawImage(bannerImage);
}

void CommonBanner::SetRawImage(const engine::TextureRef& tex) {
    const bool isDestroyed = !LoadingIcon;  // the texture may arrive after the screen has been closed
    // A null texture leaves the loading icon as it is.
    if (!tex || isDestroyed) return;
    LoadingIcon->SetActive(false);
    BannerRawImage->SetEnabled(true);
    BannerRawImage->SetTexture(tex);
}

REGISTER_COMPONENT(CommonBanner)

}  // namespace game
