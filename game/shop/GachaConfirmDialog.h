#pragma once
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks the player to confirm a payment. Displays the current balance and the balance after the payment.
class GachaConfirmDialog : public ButtonDialog {
public:
    enum class PurposeType { Cash, Coin, Ticket, Recovery };

    struct Cost {
        PurposeType purpose = PurposeType::Coin;
        int itemID = -1;  // only for tickets
        int held = 0, left = 0;
        bool CanPay() const { return left >= 0; }
    };
    // Returns true if the player has pressed OK. Except for tickets, this is possible even with an
    // insufficient balance, so the caller must check CanPay and can offer more coins.
    static engine::Task<bool> Ask(Cost cost);

private:
    void SetDialogInfo(const Cost& cost);

    engine::Ptr<engine::Text> Title, NowNum, NextNum;
    engine::Ptr<CostIcon> Icon;

    BOOST_DESCRIBE_CLASS(GachaConfirmDialog, (ButtonDialog), (), (), (Title, NowNum, NextNum, Icon))
};

}  // namespace game
