#pragma once
#include "game/cards/lists/FootballerFilter.h"
#include "game/cards/lists/GridListNodeData.h"
#include "game/cards/lists/GridListSet.h"
#include "game/cards/lists/SortExtensions.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// A grid of the player's footballers that he can filter, sort and turn around. Each screen remembers how,
// under settings that begin with its own word.
class MemberListBase : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;
    using ListNodeType = ListSetBase::ListNodeType;

    engine::Routine ShowMembers(std::vector<Footballer> footballers);
    void Refresh();  // after footballers have changed; the list stays where it is
    void Clear();
    void ResetFootballerPickOutState();  // the screen is left: next time everybody is listed

    void OnClickPickOutFootballerButton() { StartRoutine(ShowPickOutDialog()); }
    void OnClickSortFootballerButton() { StartRoutine(ChooseSort()); }
    void OnClickReverseButton();

    const std::vector<std::shared_ptr<GridListNodeData>>& Shown() const { return CurrentDataList; }

    void OnCreated() override;

protected:
    virtual void SetUpItem(GridListItem& cell, const GridListNodeData& entry) = 0;  // its card is shown
    virtual void OnListChanged() {}  // other entries, or another order
    // For which he is shown.
    virtual FootballerGridPositionType PlaceOf(const UserFootballer&) const {
        return FootballerGridPositionType::None;
    }
    void SetFilter(FootballerFilter filter);
    engine::Routine UpdatePageProcess();

    ListNodeType ListType = ListNodeType::None;
    int Columns = 6;
    engine::Ptr<GridListSet> Grid;
    FootballerSortType CurrentSortType = FootballerSortType::Rarity;
    FootballerFilter Filter;
    game::TeamType TeamType = game::TeamType::None;  // for which squad's match the cards show who is fit
    bool IsAscending = true;

private:
    void KeepFilter(FootballerFilter filter);
    engine::Routine ShowPickOutDialog();
    engine::Routine ChooseSort();
    std::string Key(const char* setting) const { return Memory + "Footballer" + setting; }

    std::string Memory = "roster";
    std::string Nobody = "NOTHING_EXISIT_GRID_LIST_ITEM";  // what is said when there is nobody at all
    engine::Ptr<MultiToggleButton> ReverserToggleButton;
    List<UserFootballer> OriginalDataList;
    std::vector<std::shared_ptr<GridListNodeData>> CurrentDataList;

    BOOST_DESCRIBE_CLASS(MemberListBase, (engine::Component),
                         (OnClickPickOutFootballerButton, OnClickSortFootballerButton, OnClickReverseButton),
                         (ListType, Columns, Grid), (Memory, Nobody, ReverserToggleButton))
};

}  // namespace game
