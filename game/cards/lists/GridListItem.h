#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"
#include "game/ui/lists/GridItemTouch.h"

namespace game {

// A cell of a grid list: the card of a footballer or an item, with what happens when it is touched.
class GridListItem : public engine::Component {
public:
    // One of the player's footballers, on that place with his power there.
    void ShowFootballer(int userFootballerID, game::FootballerIcon::ViewType view, FootballerSortType sort,
                        FootballerGridPositionType position = FootballerGridPositionType::None,
                        TeamType teamType = TeamType::None);
    void ShowItem(const UserItem& item, game::ItemIcon::ViewType view);

    const engine::Ptr<game::FootballerIcon>& GetFootballerIcon() const { return FootballerIcon; }
    const engine::Ptr<game::GridItemTouch>& GetGridItemTouch() const { return GridItemTouch; }

    int ID = 0;  // of what it shows

private:
    engine::Ptr<game::GridItemTouch> GridItemTouch;
    engine::Ptr<game::FootballerIcon> FootballerIcon;
    engine::Ptr<game::ItemIcon> ItemIcon;

    BOOST_DESCRIBE_CLASS(GridListItem, (engine::Component), (), (), (GridItemTouch, FootballerIcon, ItemIcon))
};

}  // namespace game
