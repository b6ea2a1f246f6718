#pragma once

#include "game/ui/lists/GridListBase.h"
#include "game/ui/lists/PagerSet.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/lists/RowListSetPool.h"
#include "game/ui/lists/TotalViewSet.h"

// Lists of the tests' own: 1,000 footballers in a grid, of whom some can be chosen, and 1,000 rows with what
// the shop has.
class ListsScreen : public game::GridListBase {
public:
    void OnTab(int tab);  // 0 footballers, 1 rows, 2 nothing, 3 a few rows in a plain list
    void OnLanguage(int row);
    void OnRowsCreated(std::string name, ObjectPtr instance);

    void OnFirstFrame() override;

private:
    engine::Routine ShowTab(int tab);
    engine::Routine ShowFootballers(int count);
    engine::Routine ShowRows();
    void ShowPlainRows();
    void SetupCell(engine::Ptr<game::GridListItem> cell, Entry entry);
    void SetupRow(int index, ObjectPtr row);
    void Choose(int id, engine::Ptr<game::GridItemTouch> cell);

    engine::Ptr<game::RowListSetPool> Rows;
    engine::Ptr<game::RowListSet> PlainRows;
    engine::Ptr<game::PagerSet> Pager;
    engine::Ptr<game::TotalViewSet> Total;
    std::vector<int> chosen;
    int shownTab = 0;

    BOOST_DESCRIBE_CLASS(ListsScreen, (game::GridListBase), (OnTab, OnLanguage, OnRowsCreated), (), ())
};
