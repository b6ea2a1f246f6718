#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"
#include "game/ui/lists/GridItemTouch.h"

namespace game {

// A cell of a grid list: a footballer's card or an item, with its touch handler.
class GridListItem : public engine::Component {
public:
    // Shows one of the player's footballers, with his total power at the given position.
    void ShowFootballer(int userFootballerID, game::FootballerIcon::ViewType view, FootballerSortType sort,
                        FootballerGridPositionType position = FootballerGridPositionType::None,
                        TeamType teamType = TeamType::None);
    void ShowItem(const UserItem& item, game::ItemIcon::ViewType view);

    const engine::Ptr<game::FootballerIcon>& GetFootballerIcon() const { return FootballerIcon; }
    const engine::Ptr<game::GridItemTouch>& GetGridItemTouch() const { return GridItemTouch; }

    int ID = 0;  // ID of the displayed footballer or item

private:
    engine::Ptr<game::GridItemTouch> GridItemTouch;
    engine::Ptr<game::FootballerIcon> FootballerIcon;
    engine::Ptr<game::ItemIcon> ItemIcon;

    BOOST_DESCRIBE_CLASS(GridListItem, (engine::Component), (), (), (GridItemTouch, FootballerIcon, ItemIcon))
};

}  // namespace game
