#pragma once
#include <set>

#include "game/cards/lists/MemberListBase.h"
#include "game/cards/lists/TotalViewSet.h"

namespace game {

// The list of footballers on the roster screen. The player can select any number of them to sell them or to
// use items on them. Locked footballers and squad members can't be selected for sale. A long press on a card
// opens the footballer's details.
class RosterMemberList : public MemberListBase {
public:
    // Fills the list for one of the screen's tabs, which have different list types.
    engine::Routine SetUpEveryOpen(ListNodeType listType, std::vector<Footballer> footballers);
    const std::vector<int>& GetSelectedUserFootabllerIDList() const {
        return CurrentSelectedUserFootabllerIDList;
    }

    engine::Event<> OnSelectionChanged;

private:
    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    void OnSelectedItemAction(int userFootballerID);
    void UpdateSelectFrame(GridListItem& cell, int userFootballerID) const;
    bool IsRestricted(const UserFootballer& footballer) const;  // true if he can't be selected for sale
    engine::Routine OpenCardDetailDialog(int userFootballerID);

    engine::Ptr<TotalViewSet> TotalView;

    std::vector<int> CurrentSelectedUserFootabllerIDList;  // in order of selection
    std::set<int> CurrentContainAllTeamFootballerIDList;   // IDs of the members of all squads
    engine::RoutineHandle detailDialog;

    BOOST_DESCRIBE_CLASS(RosterMemberList, (MemberListBase), (OnSelectionChanged), (), (TotalView))
};

}  // namespace game
