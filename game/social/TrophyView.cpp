#include "game/social/TrophyView.h"

#include <algorithm>

#include "engine/core/Register.h"

namespace game {

void TrophyView::SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette) {
    constexpr const char* metals[] = {"#F9BC30", "#E6E3EC", "#D98A4B"};
    const auto kind = static_cast<int>(trophy);
    const auto& sprites = kind < 3 ? Cups : Medals;
    auto image = Get<engine::Image>();
    image->SetSprite(sprites[static_cast<std::size_t>(std::clamp(division, 1, 4)) - 1]);
    image->SetColor(*engine::Color::FromHex(isSilhouette ? "#0C050D" : metals[kind % 3]));
}

void TrophyView::Show(int division, std::optional<ClubAchievements::Trophy> trophy) {
    Object()->SetActive(trophy.has_value());
    if (trophy) SetUp(division, *trophy);
}

REGISTER_COMPONENT(TrophyView)

}  // namespace game
