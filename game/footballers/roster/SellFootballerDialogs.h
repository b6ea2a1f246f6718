#pragma once
#include "engine/ui/Text.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// What the club gets for a footballer.
struct SellFootballerInformation {
    static constexpr int SellConstantValue = 10;  // for each level
    static int GetSellPrice(const UserFootballer& footballer);
};

// Who is to be sold, and for how much. Asks once more when somebody valuable is among them.
class SellFootballerConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    static engine::Answer<bool> Confirm(Footballers leaving, int price);

private:
    engine::Routine Check(Footballers leaving);

    engine::Ptr<GridListSet> GridList;
    engine::Ptr<engine::Text> SellingPriceText;

    BOOST_DESCRIBE_CLASS(SellFootballerConfirmDialog, (ButtonDialog), (), (), (GridList, SellingPriceText))
};

// The club's cash before and after the sale.
class SellFootballerDecisionDialog : public ButtonDialog {
public:
    static engine::Routine Tell(int before, int after);

private:
    engine::Ptr<engine::Text> NowGamePointText, ChangedGamePointText;

    BOOST_DESCRIBE_CLASS(SellFootballerDecisionDialog, (ButtonDialog), (), (),
                         (NowGamePointText, ChangedGamePointText))
};

}  // namespace game
