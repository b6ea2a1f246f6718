/*
 * Fills the panel and switches it between a match and a message. ShowClub only fills one side; the
 * panel becomes visible through ShowMatch or ShowMessage.
 */
#include "game/competitions/HomeMatchPanel.h"

#include "engine/core/Register.h"

namespace game {

// Replaces the loading indicator with one of the two views: `InfoView` shows a match, `Nothing` a message.
void HomeMatchPanel::Show(const engine::Ptr<engine::SceneObject>& view) {
    // Compares pointers, so the argument must be one of these two members; with another object
    // both would be hidden.
    InfoView->SetActive(view == InfoView);
    Nothing->SetActive(view == Nothing);
    Loading->SetActive(false);
    Content->SetAlpha(1);
}

void HomeMatchPanel::ShowMessage(const std::string& text) {
    Message->SetText(text);
    Show(Nothing);
}

void HomeMatchPanel::ShowMatch(const std::string& title, const std::string& date) {
    Title->SetText(title);
    Date->SetText(date);
    Show(InfoView);
}

void HomeMatchPanel::ShowClub(Side side, const Club& club) {
    const bool isHome = side == Side::Home;
    (isHome ? HomeName : AwayName)->SetText(club.name);
    (isHome ? HomeOvr : AwayOvr)->SetText(std::to_string(club.ovr));
    (isHome ? HomeRank : AwayRank)->SetText(club.rank);
    (isHome ? HomeEmblem : AwayEmblem)->SetUp(club.emblemId, CameraSetter::DepthType::Non);
}

REGISTER_COMPONENT(HomeMatchPanel)

}  // namespace game
