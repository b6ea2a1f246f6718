/*
 * Copies the emblems, names and ratings of both clubs into the labels and images of a panel.
 */
#include "game/match/hud/MatchTeamView.h"

#include "engine/core/Register.h"

namespace game {

void MatchTeamView::Initialze(engine::SpriteRef homeEmblem, engine::SpriteRef awayEmblem,
                              const std::string& homeName, const std::string& awayName, int homeOVR,
                              int awayOVR) {
    HomeEmblemImage->SetSprite(homeEmblem);
    // An image without an emblem is hidden, and shown again if a later call supplies one.
    HomeEmblemImage->Object()->SetActive(homeEmblem != nullptr);
    AwayEmblemImage->SetSprite(awayEmblem);
    AwayEmblemImage->Object()->SetActive(awayEmblem != nullptr);
    HomeNameText->SetText(homeName);
    AwayNameText->SetText(awayName);
    // The rating labels are optional; the other labels and images must be assigned.
    if (HomeOVRText) HomeOVRText->SetText(std::to_string(homeOVR));
    if (AwayOVRText) AwayOVRText->SetText(std::to_string(awayOVR));
}

REGISTER_COMPONENT(MatchTeamView)

}  // namespace game
