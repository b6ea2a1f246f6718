#pragma once
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Offers to use an item of the player's, or to buy it.
class UseOrPurchaseUserItemDialog : public ButtonDialog {
public:
    static engine::Ptr<UseOrPurchaseUserItemDialog> GenerateForBuyCoin(EndedDelegate onEnded = nullptr,
                                                                       SelectedDelegate onSelected = nullptr);

    BOOST_DESCRIBE_CLASS(UseOrPurchaseUserItemDialog, (ButtonDialog), (), (), ())
};

}  // namespace game
