#pragma once
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks the player to confirm a payment with coins, cash or tickets. Displays the balance before and after the
// payment.
class GachaConfirmDialog : public ButtonDialog {
public:
    // The means of payment. Recovery is a payment in coins that restores the club's vitality.
    enum class PurposeType { Cash, Coin, Ticket, Recovery };

    struct Cost {
        PurposeType purpose = PurposeType::Coin;
        int itemID = -1;       // ID of the ticket item, if the purpose is Ticket
        int balance = 0;       // the player's coins, cash or tickets
        int balanceAfter = 0;  // the balance after the payment; negative if the player can't pay
        bool CanPay() const { return balanceAfter >= 0; }
    };
    // Returns true if the player presses OK. The caller must also check CanPay, because the OK button can be
    // enabled even if the balance is too low.
    static engine::Task<bool> Ask(Cost cost);

protected:
    engine::Routine OnRegisted() override;  // waits until the image of a ticket is loaded

private:
    void SetDialogInfo(const Cost& cost);

    engine::Ptr<engine::Text> Title, NowNum, NextNum;
    engine::Ptr<CostIcon> Icon;

    BOOST_DESCRIBE_CLASS(GachaConfirmDialog, (ButtonDialog), (), (), (Title, NowNum, NextNum, Icon))
};

}  // namespace game
