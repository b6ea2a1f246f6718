#pragma once

#include "game/cards/lists/GridListNodeData.h"
#include "game/cards/lists/GridListSet.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/ui/lists/PagerSet.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/lists/RowListSetPool.h"

// A test screen with long lists: a grid of 1,000 footballers who can be selected, and a list of 1,000 items.
class ListsScreen : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    // `tab`: 0 displays the grid of footballers, 1 the list of items, 2 an empty grid, and 3 a RowListSet.
    void OnTab(int tab);
    void OnLanguage(int languageID);
    void OnRowsCreated(std::string name, ObjectPtr instance);

    void OnFirstFrame() override;

private:
    engine::Routine ShowTab(int tab);
    engine::Routine ShowFootballers(int count);
    engine::Routine ShowRows();
    void ShowPlainRows();
    void SetupRow(int index, ObjectPtr row);
    void SetupCell(int index, ObjectPtr node);
    void Choose(int id);

    engine::Ptr<game::GridListSet> GridList;
    engine::Ptr<game::RowListSetPool> Rows;
    engine::Ptr<game::RowListSet> PlainRows;
    engine::Ptr<game::PagerSet> Pager;
    engine::Ptr<game::TotalViewSet> Total;
    std::vector<game::GridListNodeData> footballers;
    std::vector<int> chosen;
    int currentTab = 0;

    BOOST_DESCRIBE_CLASS(ListsScreen, (engine::Component), (OnTab, OnLanguage, OnRowsCreated), (), ())
};
