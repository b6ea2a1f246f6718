#pragma once
#include "game/net/GachaMessages.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/RowListSetPool.h"

namespace game {

// A footballer or item that the player obtained in a past draw.
struct HistroyItemData {
    using ObjectType = MessageGetUserGachaHistory::ObjectType;

    std::string TitleString;
    int Count = 0;
    int Rarity = -1;  // number of stars; -1 for items
    std::string GachaEventString;
    Text PlayDate;
    ObjectType ItemType = ObjectType::None;

    // Returns the footballers and items that the player has obtained in gacha draws, latest first.
    static std::vector<HistroyItemData> CreateList(
        const MessageGetUserGachaHistory::MessageReceiveData& reply);
};

// Lists all footballers and items that the player has obtained in draws.
class GachaHistroyDialog : public ButtonDialog {
public:
    static engine::Routine Open();

private:
    engine::Ptr<RowListSetPool> RowList;

    BOOST_DESCRIBE_CLASS(GachaHistroyDialog, (ButtonDialog), (), (), (RowList))
};

// A row that displays a footballer or item from one of the player's past draws.
class HistroyItem : public engine::Component {
public:
    void SetupNode(const HistroyItemData& row);

private:
    static constexpr const char* FootballerNameFormat = "★{0}     {1}";  // number of stars, name

    engine::Ptr<engine::Text> TitleName, Count, GachaEvent, ReceiveDate;

    BOOST_DESCRIBE_CLASS(HistroyItem, (engine::Component), (), (),
                         (TitleName, Count, GachaEvent, ReceiveDate))
};

}  // namespace game
