#pragma once
#include "game/cards/ItemIcon.h"
#include "game/cards/lists/GridListSet.h"
#include "game/net/club/UserFootballer.h"
#include "game/shop/HeldItems.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Which of the player's items the chosen footballers shall get.
class SelectUseItemDialog : public ButtonDialog {
public:
    static engine::Answer<int> Choose();  // an item's id; 0: none

private:
    void SelectItem(int itemID);

    engine::Ptr<GridListSet> UseItemList;
    int SelectItemID = 0;

    BOOST_DESCRIBE_CLASS(SelectUseItemDialog, (ButtonDialog), (), (), (UseItemList))
};

// Who gets an item, one each, and how many are left then.
class UseItemConfirmDialog : public ButtonDialog {
public:
    using Footballers = std::vector<std::shared_ptr<UserFootballer>>;

    static engine::Answer<bool> Confirm(Footballers footballers, std::shared_ptr<UserItem> item);

private:
    engine::Ptr<GridListSet> GridList;
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<engine::Text> TitleText, NowItemNumText, ChangedItemNumText;

    BOOST_DESCRIBE_CLASS(UseItemConfirmDialog, (ButtonDialog), (), (),
                         (GridList, Item, TitleText, NowItemNumText, ChangedItemNumText))
};

// Tells so afterwards. The item is as it was before.
class UseItemDecisionDialog : public ButtonDialog {
public:
    static engine::Routine Tell(int selectNum, std::shared_ptr<UserItem> item);

private:
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<engine::Text> TitleText, NowItemNumText, ChangedItemNumText;

    BOOST_DESCRIBE_CLASS(UseItemDecisionDialog, (ButtonDialog), (), (),
                         (Item, TitleText, NowItemNumText, ChangedItemNumText))
};

}  // namespace game
