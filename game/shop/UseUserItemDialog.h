#pragma once
#include "engine/ui/Slider.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"
#include "game/shop/ExpirationViewSet.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// A row with one of the player's items, and a button for using it.
class UseUserItemListItem : public engine::Component {
public:
    void SetupItem(const UserItem& item, engine::Action<int> onUse);
    void OnClickUseButton() { onUse(itemID); }

private:
    engine::Ptr<engine::Text> Title, Count, Description;
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<ExpirationViewSet> ExpirationView;

    int itemID = 0;
    engine::Action<int> onUse;

    BOOST_DESCRIBE_CLASS(UseUserItemListItem, (engine::Component), (OnClickUseButton), (),
                         (Title, Count, Description, Item, ExpirationView, onUse))
};

// Displays the club's vitality, and lets the player choose an item that restores it.
class UseUserItemDialog : public ButtonDialog {
public:
    using Items = List<UserItem>;

    // Returns the player's unexpired items of the given type, earliest expiry date first.
    static Items UsableItems(ItemDatabase::ItemType type);
    // Returns the ID of the chosen item, or 0 if the player closes the dialog without choosing one.
    static engine::Task<int> Choose(Items items);

    void OnFrame() override;

private:
    engine::Ptr<RowListSetPool> Rows;
    // Display the club's vitality, and the time until it is full.
    engine::Ptr<engine::Text> ActionPointValueText, ActionPointRemainTimeText;
    engine::Ptr<engine::Slider> ActionPointGauge;
    ObjectPtr ActionPointRemainArea;

    BOOST_DESCRIBE_CLASS(UseUserItemDialog, (ButtonDialog), (), (),
                         (Rows, ActionPointValueText, ActionPointRemainTimeText, ActionPointGauge,
                          ActionPointRemainArea))
};

}  // namespace game
