#pragma once
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks the player to confirm a payment with coins, cash or tickets. Displays the balance before and after the
// payment.
class GachaConfirmDialog : public ButtonDialog {
public:
    enum class PurposeType { Cash, Coin, Ticket, Recovery };

    struct Cost {
        PurposeType purpose = PurposeType::Coin;
        int itemID = -1;  // ID of the ticket item, if the purpose is Ticket
        // The balance before and after the payment. If the player can't pay, `left` is negative.
        int held = 0, left = 0;
        bool CanPay() const { return left >= 0; }
    };
    // Returns true if the player presses OK. The caller must also check CanPay, because the OK button can be
    // enabled even if the balance is too low.
    static engine::Task<bool> Ask(Cost cost);

private:
    void SetDialogInfo(const Cost& cost);

    engine::Ptr<engine::Text> Title, NowNum, NextNum;
    engine::Ptr<CostIcon> Icon;

    BOOST_DESCRIBE_CLASS(GachaConfirmDialog, (ButtonDialog), (), (), (Title, NowNum, NextNum, Icon))
};

}  // namespace game
