#pragma once
#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks for the name and e-mail address of a player who contacts support. The caller must add the buttons.
class ContactUsInputDialog : public ButtonDialog {
public:
    static engine::Ptr<ContactUsInputDialog> Generate(EndedDelegate onEnded, SelectedDelegate onSelected);

    // Return the texts that the player has entered.
    const std::string& ChangeName() const { return NameInputField->GetValue(); }
    const std::string& ChangeEmail() const { return EmailInputField->GetValue(); }

private:
    engine::Ptr<engine::TextInput> NameInputField, EmailInputField;

    BOOST_DESCRIBE_CLASS(ContactUsInputDialog, (ButtonDialog), (), (), (NameInputField, EmailInputField))
};

}  // namespace game
