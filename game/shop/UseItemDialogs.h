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
    // Returns the selected item's ID, or 0 if the player cancels or hasn't selected an item.
    static engine::Task<int> Choose();

private:
    void ShowItems();
    void ShowItem(int index, ObjectPtr node);
    void SelectItem(int itemID);

    engine::Ptr<GridListSet> UseItemList;
    OwnedItems::Items items;  // the items in UseItemList
    int SelectItemID = 0;     // ID of the selected item; 0 if none is selected

    BOOST_DESCRIBE_CLASS(SelectUseItemDialog, (ButtonDialog), (), (), (UseItemList))
};

// Asks whether to use one item on each of the selected footballers. Displays how many items remain
// afterwards.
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

// Informs the player that items were used, and how many of them remain.
class UseItemDecisionDialog : public ButtonDialog {
public:
    // `selectNum` is the number of items that were used, and `item->num` is the number that the player had
    // before.
    static engine::Routine Open(int selectNum, std::shared_ptr<UserItem> item);

private:
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<engine::Text> TitleText, NowItemNumText, ChangedItemNumText;

    BOOST_DESCRIBE_CLASS(UseItemDecisionDialog, (ButtonDialog), (), (),
                         (Item, TitleText, NowItemNumText, ChangedItemNumText))
};

}  // namespace game
