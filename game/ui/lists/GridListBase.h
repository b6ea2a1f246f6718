#pragma once
#include "game/ui/lists/GridListSet.h"

namespace game {

// Base of all lists of cards: holds the entries, builds a page of them and fills the cells again while the
// list is scrolled. A list of its own kind chooses the entries, the number of cells (42 footballers, six a
// row), and how a cell is set up.
class GridListBase : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Entry = std::shared_ptr<GridListNodeData>;
    using SetupItem = engine::Action<engine::Ptr<GridListItem>, Entry, ListSetBase::ListNodeType>;

    virtual void SetActiveGridList(bool isState);  // hiding it empties it
    engine::Routine UpdatePageProcess(std::vector<Entry> displayDataList, int boolNum, int horizontalNum,
                                      ListSetBase::UpdateNode onUpdateNode, SetupItem setupItem);
    // Of a cell that is used again: hides it where the list has no such entry.
    virtual void OnUpdateNode(int nodeIndex, ObjectPtr nodeObject, engine::Action<> updateAction);
    virtual void OnCreatedPrefab(std::string name, ObjectPtr instance);

    void OnDestroyed() override { CurrentDataList.clear(); }

    const engine::Ptr<GridListSet>& GetGridList() const { return GridList; }
    const std::vector<Entry>& GetCurrentDataList() const { return CurrentDataList; }

protected:
    ObjectPtr ListItemTemplate;
    ObjectPtr BaseContainer;  // goes and comes with the list
    engine::Ptr<GridListSet> GridList;
    std::vector<Entry> CurrentDataList;
    ListSetBase::ListNodeType ListType = ListSetBase::ListNodeType::None;

private:
    BOOST_DESCRIBE_CLASS(GridListBase, (engine::Component), (OnCreatedPrefab),
                         (ListItemTemplate, BaseContainer, GridList), ())
};

}  // namespace game
