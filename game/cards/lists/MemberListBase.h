#pragma once
#include "game/cards/lists/FootballerFilter.h"
#include "game/cards/lists/GridListNodeData.h"
#include "game/cards/lists/GridListSet.h"
#include "game/cards/lists/SortExtensions.h"
#include "game/net/club/UserFootballer.h"
#include "game/ui/widgets/MultiToggleButton.h"

namespace game {

// A grid of the player's footballers that can be filtered and sorted. Each screen stores its filter and sort
// order under keys that begin with its `SettingsPrefix`.
class MemberListBase : public engine::Component {
public:
    using Footballer = std::shared_ptr<UserFootballer>;
    using ListNodeType = ListSetBase::ListNodeType;

    engine::Routine ShowMembers(std::vector<Footballer> footballers);
    void Refresh();  // updates the data of all footballers in the list; keeps the scroll position
    void Clear();
    void ResetFootballerPickOutState();  // resets the filter, also in the settings

    void OnClickPickOutFootballerButton() { StartRoutine(ShowPickOutDialog()); }
    void OnClickSortFootballerButton() { StartRoutine(ChooseSort()); }
    void OnClickReverseButton();

    const std::vector<std::shared_ptr<GridListNodeData>>& DisplayedEntries() const { return CurrentDataList; }

    void OnCreated() override;

protected:
    // Called for each cell after its footballer's card has been set up.
    virtual void SetUpItem(GridListItem& cell, const GridListNodeData& entry) = 0;
    virtual void OnListChanged() {}  // called when the entries of the list or their order change
    // Returns the position on the pitch for which the list displays a footballer's power and abilities.
    virtual FootballerGridPositionType DisplayPositionOf(const UserFootballer&) const {
        return FootballerGridPositionType::None;
    }
    void SetFilter(FootballerFilter filter);
    engine::Routine UpdatePageProcess();  // filters and sorts the footballers again, and refills the grid

    ListNodeType ListType = ListNodeType::None;
    int Columns = 6;
    engine::Ptr<GridListSet> Grid;
    FootballerSortType CurrentSortType = FootballerSortType::Rarity;
    FootballerFilter Filter;
    // The competition that the footballers will play in, or None. Their stamina gauges are always full for
    // competitions that don't use stamina.
    game::TeamType TeamType = game::TeamType::None;
    bool IsAscending = true;

private:
    void UpdateEntries();
    void ShowEntry(int index, engine::Ptr<engine::SceneObject> node);
    void StoreFilter(FootballerFilter filter);
    engine::Routine ShowPickOutDialog();
    engine::Routine ChooseSort();
    std::string SettingKey(const char* name) const { return SettingsPrefix + "Footballer" + name; }

    std::string SettingsPrefix = "roster";
    engine::Ptr<MultiToggleButton> ReverserToggleButton;
    List<UserFootballer> OriginalDataList;
    std::vector<std::shared_ptr<GridListNodeData>> CurrentDataList;

    BOOST_DESCRIBE_CLASS(MemberListBase, (engine::Component),
                         (OnClickPickOutFootballerButton, OnClickSortFootballerButton, OnClickReverseButton),
                         (ListType, Columns, Grid), (SettingsPrefix, ReverserToggleButton))
};

}  // namespace game
