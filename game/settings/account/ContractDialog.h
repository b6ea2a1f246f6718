#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays a long document, such as the terms of use, with a close button.
class ContractDialog : public ButtonDialog {
public:
    static engine::Ptr<ContractDialog> GenerateForContract(const std::string& message,
                                                           EndedDelegate onEnded = nullptr,
                                                           SelectedDelegate onSelected = nullptr);

private:
    engine::Ptr<engine::Text> Message;

    BOOST_DESCRIBE_CLASS(ContractDialog, (ButtonDialog), (), (), (Message))
};

}  // namespace game
