/*
 * Fills the dialog with the current message and the configured length limit, then waits for the
 * player's answer.
 */
#include "game/social/ChangeClubProfileMessageDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {

engine::Task<std::optional<std::string>> ChangeClubProfileMessageDialog::EditMessage(std::string message) {
    auto dialog = Make<ChangeClubProfileMessageDialog>(Buttons::Selection);
    const int limit = ConfigDatabase::GetConfigKeyInt("USER_MESSAGE_LENGTH_MAX");
    dialog->Input->Limit = limit;
    dialog->Input->SetValue(message);
    dialog->MessageNote1->SetText(TextOf("PROFILE_SETTING_CHANGE_NOTES1", limit));

    co_await dialog->ShowUntilAnswered();
    // Returns nothing rather than an empty string, so that the caller can tell cancelling from
    // clearing the message.
    if (dialog->Result != ButtonAreaType::OK) co_return std::nullopt;
    co_return dialog->Input->GetValue();
}

REGISTER_COMPONENT(ChangeClubProfileMessageDialog)

}  // namespace game
