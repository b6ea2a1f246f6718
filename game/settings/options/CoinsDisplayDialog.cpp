/*
 * Creates a dialog with just an OK button. The opener calls SetCoins before showing it, since
 * Generate doesn't fill in the two amounts.
 */
#include "game/settings/options/CoinsDisplayDialog.h"

#include "engine/core/Register.h"
#include "game/core/Utility.h"

namespace game {

engine::Ptr<CoinsDisplayDialog> CoinsDisplayDialog::Generate() {
    return Make<CoinsDisplayDialog>(Buttons::OK);
}

void CoinsDisplayDialog::SetCoins(int payCoins, int freeCoins) {
    PaidCoinsText->SetText(Utility::Separate(payCoins));
    FreeCoinsText->SetText(Utility::Separate(freeCoins));
}

REGISTER_COMPONENT(CoinsDisplayDialog)

}  // namespace game
