#pragma once
#include "game/cards/ItemIcon.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/shop/OwnedItems.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Lets the player select an item to be used on footballers.
class SelectUseItemDialog : public ButtonDialog {
public:
    static engine::Task<int> Choose();  // returns the item ID, or 0 if cancelled

private:
    void SelectItem(int itemID);

    engine::Ptr<GridListSet> UseItemList;
    int SelectItemID = 0;

    BOOST_DESCRIBE_CLASS(SelectUseItemDialog, (ButtonDialog), (), (), (UseItemList))
};

// Asks for confirmation. Displays the selected footballers, who receive one item each, and the number of
// items left afterwards.
class UseItemConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    static engine::Task<bool> Confirm(Footballers footballers, std::shared_ptr<UserItem> item);

private:
    engine::Ptr<GridListSet> GridList;
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<engine::Text> TitleText, NowItemNumText, ChangedItemNumText;

    BOOST_DESCRIBE_CLASS(UseItemConfirmDialog, (ButtonDialog), (), (),
                         (GridList, Item, TitleText, NowItemNumText, ChangedItemNumText))
};

// Confirms that the items were used. `item` is the state before they were used.
class UseItemDecisionDialog : public ButtonDialog {
public:
    static engine::Routine Open(int selectNum, std::shared_ptr<UserItem> item);

private:
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<engine::Text> TitleText, NowItemNumText, ChangedItemNumText;

    BOOST_DESCRIBE_CLASS(UseItemDecisionDialog, (ButtonDialog), (), (),
                         (Item, TitleText, NowItemNumText, ChangedItemNumText))
};

}  // namespace game
