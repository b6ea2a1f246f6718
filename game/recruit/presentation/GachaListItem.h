#pragma once
#include "engine/ui/Button.h"
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"

namespace game {

// A footballer or item on the results screen of a gacha draw. A tap opens its details.
class GachaListItem : public engine::Component {
public:
    void Setup(int objType, int id);  // objType: 1 for items, 2 for footballers
    bool InProcess() const { return Footballer->InProcess() || Item->InProcess(); }
    void OnClick();

private:
    enum class ListItem { Non, Item, Footballer };

    engine::Ptr<engine::Button> ButtonArea;
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<ItemIcon> Item;
    ListItem ListType = ListItem::Non;
    int ID = 0;

    BOOST_DESCRIBE_CLASS(GachaListItem, (engine::Component), (OnClick), (), (ButtonArea, Footballer, Item))
};

}  // namespace game
