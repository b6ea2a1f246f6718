#pragma once
#include "game/team/FootballerSortType.h"
#include "game/ui/dialog/ButtonDialog.h"
#include "game/ui/lists/GridListNodeData.h"

namespace game {

enum class MuseumSortType { Non, No, Total, PAS, DRI, SHO, CUT, TKL, BLK, SAV, RSH, SET, Attribute, Rarity };
BOOST_DESCRIBE_ENUM(MuseumSortType, Non, No, Total, PAS, DRI, SHO, CUT, TKL, BLK, SAV, RSH, SET, Attribute,
                    Rarity)

// The order of the museum's cards, each at its highest level.
struct MuseumSortExtension {
    using Cards = std::vector<GridListNodeData>;

    static Cards GetSortedNodeList(Cards cards, MuseumSortType sortType, bool isAscending);
    static int GetSortValue(const GridListNodeData& card, MuseumSortType sortType);
    static FootballerSortType ShownValue(MuseumSortType sortType);  // what the cards show then
};

class SortMuseumDialog : public ButtonDialog {
public:
    static engine::Answer<MuseumSortType> Choose(MuseumSortType current);  // the current one when cancelled

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortMuseumDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
