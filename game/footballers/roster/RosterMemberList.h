#pragma once
#include <set>

#include "game/cards/lists/MemberListBase.h"
#include "game/cards/lists/TotalViewSet.h"

namespace game {

// The footballers on the roster screen: to look at, or to choose any number of them in an order. Who is
// locked or in a squad can't be chosen for a sale. Holding a card shows its footballer in full.
class RosterMemberList : public MemberListBase {
public:
    engine::Routine SetUpEveryOpen(ListNodeType kind, std::vector<Footballer> footballers);
    const std::vector<int>& GetSelectedUserFootabllerIDList() const {
        return CurrentSelectedUserFootabllerIDList;
    }

    engine::Event<> OnSelectionChanged;

private:
    void SetUpItem(GridListItem& cell, const GridListNodeData& entry) override;
    void OnListChanged() override;
    void OnSelectedItemAction(int userFootballerID);
    void ShowChosen(GridListItem& cell, int userFootballerID) const;
    bool IsRestricted(const UserFootballer& footballer) const;
    engine::Routine OpenCardDetailDialog(int userFootballerID);

    engine::Ptr<TotalViewSet> TotalView;

    std::vector<int> CurrentSelectedUserFootabllerIDList;  // in the order of the choice
    std::set<int> CurrentContainAllTeamFootballerIDList;
    engine::RoutineHandle detail;

    BOOST_DESCRIBE_CLASS(RosterMemberList, (MemberListBase), (OnSelectionChanged), (), (TotalView))
};

}  // namespace game
