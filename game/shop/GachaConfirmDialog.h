#pragma once
#include "engine/ui/Text.h"
#include "game/cards/CostIcon.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Asks whether to pay: what is held now, and what would be left.
class GachaConfirmDialog : public ButtonDialog {
public:
    enum class PurposeType { Cash, Coin, Ticket, Recovery };

    struct Cost {
        PurposeType purpose = PurposeType::Coin;
        int itemID = -1;  // of the ticket
        int held = 0, left = 0;
        bool CanPay() const { return left >= 0; }
    };
    // Cancel, too, when it can't be paid: who asked offers what helps.
    static engine::Answer<bool> Ask(Cost cost);

private:
    void SetDialogInfo(const Cost& cost);

    engine::Ptr<engine::Text> Title, NowNum, NextNum;
    engine::Ptr<CostIcon> Icon;

    BOOST_DESCRIBE_CLASS(GachaConfirmDialog, (ButtonDialog), (), (), (Title, NowNum, NextNum, Icon))
};

}  // namespace game
