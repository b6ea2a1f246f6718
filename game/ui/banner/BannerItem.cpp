/*
 * Switches a card between a banner, a loading icon, an error icon and nothing, depending on an ID
 * and the textures received so far.
 */
#include "game/ui/banner/BannerItem.h"

#include "engine/core/Register.h"

namespace game {

void BannerItem::OnCreated() {
    glm::vec3 position = BannerIcon->transform().LocalPosition();
    LoadingTemplate->transform.SetLocalPosition(position);
    BannerFrame->transform.SetLocalPosition(position);
}

void BannerItem::Show(int id, const Textures& textures) {
    // With two textures, ID 2 displays textures[1], ID 3 the loading icon, and ID 0 nothing.
    const bool hasBanner = id >= 1, isAvailable = hasBanner && id <= static_cast<int>(textures.size());
    const engine::TextureRef texture = isAvailable ? textures[static_cast<std::size_t>(id - 1)] : nullptr;
    BannerIcon->SetTexture(texture);
    BannerIcon->SetEnabled(texture != nullptr);
    LoadingTemplate->SetActive(hasBanner && !isAvailable);
    ProblemLoadingTemplate->SetActive(isAvailable && !texture);
    if (Arrow) Arrow->SetActive(hasBanner);
}

// Checks the card's own ID, which may differ from the one last passed to Show.
void BannerItem::SetBannerFrame(bool flag) { BannerFrame->SetActive(flag && ID != 0); }

REGISTER_COMPONENT(BannerItem)

}  // namespace game
