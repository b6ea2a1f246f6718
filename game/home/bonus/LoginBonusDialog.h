#pragma once
#include "game/home/bonus/LoginBonusItem.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays today's login bonus. The server has already credited it to the player.
class LoginBonusDialog : public ButtonDialog {
public:
    static engine::Ptr<LoginBonusDialog> Generate(const LoginBonusData& bonus);

private:
    static std::string GetBonusItemName(const LoginBonusItems& reward);

    std::vector<engine::Ptr<LoginBonusItem>> Days;
    engine::Ptr<engine::Text> TitleText, ReceiveText, BonusItemName, NextItemNameText;

    BOOST_DESCRIBE_CLASS(LoginBonusDialog, (ButtonDialog), (), (),
                         (Days, TitleText, ReceiveText, BonusItemName, NextItemNameText))
};

}  // namespace game
