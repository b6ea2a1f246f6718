#pragma once
#include <functional>

#include "engine/ui/Text.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Calculates a footballer's selling price.
struct SellFootballerInformation {
    static constexpr int SellConstantValue = 10;  // price increase per level, in cash
    static int GetSellPrice(const UserFootballer& footballer);
};

// Displays the footballers to be sold and their total price, and asks for confirmation. If any of them is
// valuable, a second confirmation is required.
class SellFootballerConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    // Opens the dialog and calls `sell` once the player has confirmed the sale. Meanwhile, the dialog stays
    // open, and it also does so afterwards if `sell` returns false. But if the player had to confirm a
    // warning, the dialog closes before the sale.
    using Sale = std::function<engine::Task<bool>()>;
    static engine::Routine Open(Footballers footballers, int price, Sale sell);

private:
    engine::Routine SellIfConfirmed(Footballers footballers, Sale sell);

    engine::Ptr<GridListSet> GridList;
    engine::Ptr<engine::Text> SellingPriceText;
    bool isWarningConfirmed = false;

    BOOST_DESCRIBE_CLASS(SellFootballerConfirmDialog, (ButtonDialog), (), (), (GridList, SellingPriceText))
};

// Displays the club's cash before and after the sale.
class SellFootballerDecisionDialog : public ButtonDialog {
public:
    static engine::Routine Open(int oldCash, int newCash);

private:
    engine::Ptr<engine::Text> NowGamePointText, ChangedGamePointText;

    BOOST_DESCRIBE_CLASS(SellFootballerDecisionDialog, (ButtonDialog), (), (),
                         (NowGamePointText, ChangedGamePointText))
};

}  // namespace game
