#pragma once
#include "engine/ui/Text.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays how many of the player's coins were purchased and how many were received for free.
class CoinsDisplayDialog : public ButtonDialog {
public:
    static engine::Ptr<CoinsDisplayDialog> Generate();
    void SetCoins(int payCoins, int freeCoins);

private:
    engine::Ptr<engine::Text> PaidCoinsText, FreeCoinsText;

    BOOST_DESCRIBE_CLASS(CoinsDisplayDialog, (ButtonDialog), (), (), (PaidCoinsText, FreeCoinsText))
};

}  // namespace game
