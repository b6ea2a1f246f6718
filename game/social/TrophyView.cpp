/*
 * Picks the sprite and colour of a cup or medal, and hides the image if the trophy doesn't apply.
 * SetUp does the work, combining the division, the kind of trophy and the silhouette option. Show
 * is the entry for a trophy that may be absent, and passes an existing one on to SetUp.
 */
#include "game/social/TrophyView.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/config/ConfigDatabase.h"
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

// Returns the ID of a trophy, or 0 if the server's settings disable it.
int IdOf(ClubAchievements::Trophy trophy) {
    // The enumerator's value is the index, so the keys must stay in the order of Trophy.
    static constexpr const char* keys[] = {"TROPHY_TOURNAMENT_G", "TROPHY_TOURNAMENT_S",
                                           "TROPHY_TOURNAMENT_B", "TROPHY_LEAGUE_G",
                                           "TROPHY_LEAGUE_S",     "TROPHY_LEAGUE_B"};
    return ConfigDatabase::GetConfigKeyInt(keys[static_cast<int>(trophy)]);
}

}  // namespace

void TrophyView::SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette) {
    Object()->SetActive(IdOf(trophy) > 0);
    const auto& sprites = ClubAchievements::IsCup(trophy) ? Cups : Medals;
    constexpr int lowest = static_cast<int>(Division::C), highest = static_cast<int>(Division::S);
    // Divisions outside C to S use the nearest sprite. C gives index 0, so both lists need S - C +
    // 1 sprites.
    const int index = std::clamp(division, lowest, highest) - lowest;
    auto image = Get<engine::Image>();
    image->SetSprite(sprites[static_cast<std::size_t>(index)]);
    image->SetColor(*engine::Color::FromHex(isSilhouette ? "#0C050D" : MetalColor(trophy)));
}

void TrophyView::Show(int division, std::optional<ClubAchievements::Trophy> trophy) {
    // SetUp sets the active state again, so even a won trophy stays hidden if its ID is 0.
    Object()->SetActive(trophy.has_value());
    if (trophy) SetUp(division, *trophy);
}

REGISTER_COMPONENT(TrophyView)

}  // namespace game
