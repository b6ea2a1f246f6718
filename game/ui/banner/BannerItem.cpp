#include "game/ui/banner/BannerItem.h"

#include "engine/core/Register.h"

namespace game {

void BannerItem::OnCreated() {
    glm::vec3 place = BannerIcon->transform().LocalPosition();
    LoadingTemplate->transform.SetLocalPosition(place);
    BannerFrame->transform.SetLocalPosition(place);
    Show(false);
}

void BannerItem::Show(bool visible) { BannerIcon->SetColor(visible ? ShowColor : HideColor); }

void BannerItem::SetTexture(const Textures& textures) {
    if (ID >= 1 && ID <= static_cast<int>(textures.size()))
        ShowTexture(textures[static_cast<std::size_t>(ID - 1)]);
}

void BannerItem::ShowTexture(const engine::TextureRef& texture) {
    if (!texture) return SetBannerLoading();
    Show(true);
    BannerIcon->SetTexture(texture);
    LoadingTemplate->SetActive(false);
    ProblemLoadingTemplate->SetActive(false);
}

void BannerItem::CheckID(bool loading) {
    if (loading) {
        BannerFrame->SetActive(ID != 0);
        LoadingTemplate->SetActive(ID != 0);
    } else {
        Show(ID != 0 && !ProblemLoadingTemplate->ActiveSelf());
        if (ID == 0) ProblemLoadingTemplate->SetActive(false);
    }
}

void BannerItem::SetAnimation(bool move, int index, float speed) {
    std::string left = std::to_string(index), right = std::to_string(index + 1);
    std::string clip = "Animation" + (move ? left + "to" + right : right + "to" + left);
    BannerAnimation->SetSpeed(clip, speed);
    BannerAnimation->Play(clip);
}

void BannerItem::SetBannerFrame(bool flag) { BannerFrame->SetActive(flag); }

void BannerItem::SetBannerLoading() {
    Show(false);
    LoadingTemplate->SetActive(false);
    ProblemLoadingTemplate->SetActive(true);
}

REGISTER_COMPONENT(BannerItem)

}  // namespace game
