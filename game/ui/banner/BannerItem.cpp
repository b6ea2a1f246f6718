#include "game/ui/banner/BannerItem.h"

#include "engine/core/Register.h"

namespace game {

void BannerItem::OnCreated() {
    glm::vec3 place = BannerIcon->transform().LocalPosition();
    LoadingTemplate->transform.SetLocalPosition(place);
    BannerFrame->transform.SetLocalPosition(place);
}

void BannerItem::Show(int id, const Textures& pictures) {
    const bool isThere = id >= 1, isKnown = isThere && id <= static_cast<int>(pictures.size());
    const engine::TextureRef picture = isKnown ? pictures[static_cast<std::size_t>(id - 1)] : nullptr;
    BannerIcon->SetTexture(picture);
    BannerIcon->SetEnabled(picture != nullptr);
    LoadingTemplate->SetActive(isThere && !isKnown);
    ProblemLoadingTemplate->SetActive(isKnown && !picture);
}

void BannerItem::SetAnimation(bool move, int index, float speed) {
    std::string left = std::to_string(index), right = std::to_string(index + 1);
    std::string clip = "Animation" + (move ? left + "to" + right : right + "to" + left);
    BannerAnimation->SetSpeed(clip, speed);
    BannerAnimation->Play(clip);
}

void BannerItem::SetBannerFrame(bool flag) { BannerFrame->SetActive(flag); }

REGISTER_COMPONENT(BannerItem)

}  // namespace game
