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

    // Read the text when the player taps a button, because the input field is destroyed with the dialog.
    auto newMessage = std::make_shared<std::string>();
    dialog->OnSelected = [input = dialog->Input, newMessage](ButtonDialog&) {
        *newMessage = input->GetValue();
        return true;  // closes the dialog
    };
    const bool isConfirmed = co_await dialog->Ask();
    if (!isConfirmed) co_return std::nullopt;
    co_return *newMessage;
}

REGISTER_COMPONENT(ChangeClubProfileMessageDialog)

}  // namespace game
