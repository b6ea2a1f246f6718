/*
 * Fills a selection dialog with a club's data and the texts for the intended action, then returns
 * the player's answer. Confirm creates the dialog, sets both parts and calls Ask, so the content
 * is in place before the dialog opens. The purpose affects the texts alone; the club is displayed
 * in the same way for each of them.
 */
#include "game/social/FriendConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"
#include "game/models/FootballerAssets.h"

namespace game {
namespace {

// Text keys for the title and the message of the dialog. `hasNote` is true if the dialog displays an
// additional note.
struct PurposeTexts {
    // An empty title key stands for a dialog without a title.
    const char *title, *text;
    bool hasNote = false;
};
// Indexed by PurposeType, so the rows must keep the order of that enum and a new purpose needs a
// row at the same position. Denial, for example, has the value 3 and selects the fourth row, with
// FRIEND_DIALOG_DENIAL_TEXT.
constexpr PurposeTexts textsByPurpose[] = {
    {"FRIEND_DIALOG_EXCHANGE_TITLE", "FRIEND_DIALOG_EXCHANGE_TEXT"},
    {"FRIEND_DIALOG_REQUEST_TITLE", "FRIEND_DIALOG_REQUEST_TEXT"},
    {"FRIEND_DIALOG_ACCEPT_TITLE", "FRIEND_DIALOG_ACCEPT_TEXT", true},
    {"FRIEND_DIALOG_ACCEPT_TITLE", "FRIEND_DIALOG_DENIAL_TEXT", true},
    {"FRIEND_DIALOG_REQUEST_TITLE", "FRIEND_DIALOG_CANCEL_TEXT", true},
    {"", "FRIEND_DIALOG_RELEASE_TEXT"},
    {"", "FRIEND_FRIENDLY_MATCH"},
};

// Keeps an empty key away from the text lookup.
std::string OptionalText(const std::string& key) { return key.empty() ? "" : TextOf(key); }

}  // namespace

engine::Task<bool> FriendConfirmDialog::Confirm(PurposeType purpose, FriendListItemData itemData) {
    auto dialog = Make<FriendConfirmDialog>(Buttons::Selection);
    dialog->SetPurpose(purpose);
    dialog->SetItem(itemData);
    co_return co_await dialog->Ask();
}

void FriendConfirmDialog::SetPurpose(PurposeType purpose) {
    const PurposeTexts& keys = textsByPurpose[static_cast<int>(purpose)];
    Title->SetText(OptionalText(keys.title));
    Description->SetText(TextOf(keys.text));
    Rice->SetText(keys.hasNote ? TextOf("FRIEND_DIALOG_RICE") : "");
}

void FriendConfirmDialog::SetItem(const FriendListItemData& itemData) {
    // A captain ID of 0 means that the club has no known captain. The default footballer then
    // takes the place, so the card is not left empty.
    const int captainID = itemData.CaptainFootballerID;
    Emblem->SetUp(itemData.EmblemImageIndex(), CameraSetter::DepthType::Non);
    Footballer->SetupWithMasterData(FootballerIcon::ViewType::Friend,
                                    captainID ? captainID : FootballerAssets::DefaultFootballerID,
                                    FootballerSortType::Non);
    Division->SetUp(itemData.DivisionID);
    ClubName->SetText(itemData.ClubName);
    ClubLevel->SetText(TextOf("COMMON_PARAMETER_LV", itemData.ClubLv));
    CSDivision->SetText(CommonDisplay::DivisionText(itemData.DivisionID));
}

engine::Routine FriendConfirmDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    // SetItem has started loading the card by now, because Confirm calls it before Ask. Waiting
    // here keeps the dialog from being registered with an unfinished card.
    co_await engine::Until([this] { return !Footballer->InProcess(); });
}

REGISTER_COMPONENT(FriendConfirmDialog)

}  // namespace game
