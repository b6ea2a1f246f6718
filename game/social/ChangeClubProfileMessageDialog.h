#pragma once
#include <optional>

#include "engine/ui/TextInput.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player edit the message on the club's profile. The server decides whether the text is acceptable.
class ChangeClubProfileMessageDialog : public ButtonDialog {
public:
    // Returns the new message, or nothing if the player cancels.
    static engine::Task<std::optional<std::string>> EditMessage(std::string message);

private:
    engine::Ptr<engine::TextInput> Input;
    engine::Ptr<engine::Text> MessageNote1;

    BOOST_DESCRIBE_CLASS(ChangeClubProfileMessageDialog, (ButtonDialog), (), (), (Input, MessageNote1))
};

}  // namespace game
