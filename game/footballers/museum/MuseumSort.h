#pragma once
#include "game/cards/lists/FootballerSortType.h"
#include "game/cards/lists/GridListNodeData.h"
#include "game/ui/lists/SortDialog.h"

namespace game {

enum class MuseumSortType { Non, No, Total, PAS, DRI, SHO, CUT, TKL, BLK, SAV, RSH, SET, Attribute, Rarity };
BOOST_DESCRIBE_ENUM(MuseumSortType, Non, No, Total, PAS, DRI, SHO, CUT, TKL, BLK, SAV, RSH, SET, Attribute,
                    Rarity)

// Sorts the museum's cards. Their abilities and total power are compared at the maximum level.
struct MuseumSortExtension {
    using Cards = std::vector<GridListNodeData>;

    static Cards GetSortedNodeList(Cards cards, MuseumSortType sortType, bool isAscending);
    static int GetSortValue(const GridListNodeData& card, MuseumSortType sortType);
    // Returns the sort type that makes the cards display the ability that they are sorted by. For all other
    // sort orders, they display the level.
    static FootballerSortType ToFootballerSortType(MuseumSortType sortType);
};

// Lets the player choose the sort order of the museum.
class SortMuseumDialog : public SortDialog {
public:
    static engine::Task<std::optional<MuseumSortType>> Choose(MuseumSortType current) {
        return Make<SortMuseumDialog>(Buttons::Selection)->AskForOrder(current);
    }

    BOOST_DESCRIBE_CLASS(SortMuseumDialog, (SortDialog), (), (), ())
};

}  // namespace game
