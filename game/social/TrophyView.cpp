#include "game/social/TrophyView.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/net/ChampionshipSeasons.h"

namespace game {
namespace {

const char* MetalColor(ClubAchievements::Trophy trophy) {
    using enum ClubAchievements::Trophy;
    switch (trophy) {
        case CupGold:
        case LeagueGold:
            return "#F9BC30";
        case CupSilver:
        case LeagueSilver:
            return "#E6E3EC";
        default:
            return "#D98A4B";
    }
}

}  // namespace

void TrophyView::SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette) {
    const bool isCup = trophy <= ClubAchievements::Trophy::CupBronze;
    const auto& sprites = isCup ? Cups : Medals;
    constexpr int lowest = static_cast<int>(Division::C), highest = static_cast<int>(Division::S);
    const int index = std::clamp(division, lowest, highest) - lowest;
    auto image = Get<engine::Image>();
    image->SetSprite(sprites[static_cast<std::size_t>(index)]);
    image->SetColor(*engine::Color::FromHex(isSilhouette ? "#0C050D" : MetalColor(trophy)));
}

void TrophyView::Show(int division, std::optional<ClubAchievements::Trophy> trophy) {
    Object()->SetActive(trophy.has_value());
    if (trophy) SetUp(division, *trophy);
}

REGISTER_COMPONENT(TrophyView)

}  // namespace game
