/*
 * Fills four tabs with generated footballers and items. OnTab starts ShowTab, which activates the
 * matching list and then fills it; the lists get SetupCell or SetupRow as callbacks that turn an
 * index into the content of an object. The selection is kept as footballer IDs in this component
 * rather than in the cells, so it outlasts a rebind or a change of tab. OnRowsCreated has to
 * deliver the list objects before the first tab is shown.
 */
#include "tests/tour/screens/ListsScreen.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/ui/design/TextSetter.h"
#include "game/ui/screens/MenuDirection.h"
#include "tests/tour/screens/SampleData.h"

using game::GridListNodeData, game::MenuDirection, game::ListSetBase, game::UserFootballerManager;

namespace {

constexpr int entryCount = 1000;

std::vector<GridListNodeData> ManyFootballers() {
    const auto cards = game::FootballerDatabase::GetAll();
    game::List<game::UserFootballer> all = game::Empty;
    for (int i = 0; i < entryCount; ++i) {
        auto footballer = std::make_shared<game::UserFootballer>();
        footballer->id = i + 1;
        // Cards repeat when the table has fewer than 1,000, while the IDs stay unique from 1 to
        // 1000. The table must not be empty.
        footballer->footballer_id = cards[static_cast<std::size_t>(i) % cards.size()].Id;
        footballer->level = i + 1;  // a unique level, so scripts can identify the card
        footballer->stamina = i % 101;
        footballer->max_stamina = 100;
        // Abilities run from 60 to 99 and then start over: i = 45 gives 60 + 5 = 65.
        SetAllAbilities(*footballer, 60 + i % 40);
        footballer->get_dt = "2026-12-01 12:00:00";
        all.push_back(footballer);
    }
    // Replaces the manager's whole list, even for the empty grid, since ShowFootballers shortens
    // only its own copy of the entries.
    UserFootballerManager::Instance()->UserAllFootballerList = all;

    std::vector<GridListNodeData> entries;
    for (const auto& footballer : all) {
        entries.emplace_back();
        entries.back().InitializeForUserFootballer(footballer, nullptr,
                                                   game::FootballerGridPositionType::None);
    }
    return entries;
}

}  // namespace

void ListsScreen::OnFirstFrame() {
    LoadSampleData();
    game::UserDataManager::Instance()->UserData = std::make_shared<game::UserData>();
    for (const auto& setter : engine::World::FindAll<game::TextSetter>()) setter->Setup();
    // Has to follow LoadSampleData, because the grid is built from the footballer table.
    OnTab(0);
}

void ListsScreen::OnLanguage(int languageID) {
    LoadTexts(languageID);
    // Showing the tab again sets up its entries anew, which is how the rows get their titles and
    // descriptions in the new language.
    OnTab(currentTab);
}

// Objects are told apart by name, and other names are ignored. ShowTab uses all five pointers
// whichever tab is chosen, so none may be missing by then.
void ListsScreen::OnRowsCreated(std::string name, ObjectPtr instance) {
    if (name == "Footballers") GridList = instance->Get<game::GridListSet>();
    if (name == "Rows") Rows = instance->Get<game::RowListSetPool>();
    if (name == "PlainRows") PlainRows = instance->Get<game::RowListSet>();
    if (name == "Pager") Pager = instance->Get<game::PagerSet>();
    if (name == "Total") Total = instance->Get<game::TotalViewSet>();
}

void ListsScreen::OnTab(int tab) { StartRoutine(ShowTab(tab)); }

engine::Routine ListsScreen::ShowTab(int tab) {
    currentTab = tab;
    Rows->Object()->SetActive(tab == 1);
    // Tabs 0 and 2 share the grid; they differ in the number of entries passed to ShowFootballers.
    GridList->Object()->SetActive(tab == 0 || tab == 2);
    PlainRows->Object()->SetActive(tab == 3);
    Pager->SetRowListPage(1, entryCount);

    if (tab == 0)
        Total->SetCount(entryCount, 1200, [] {});  // displays the count and the maximum, 1200
    else
        Total->SetCount(tab == 2 ? 0 : entryCount);
    Total->SetPlusButtonActive(tab == 0);

    if (tab == 1)
        co_await ShowRows();
    else if (tab == 3)
        ShowPlainRows();
    else
        co_await ShowFootballers(tab == 0 ? entryCount : 0);
}

// This is a plain function, not a coroutine: the entries are built during the call, and the caller
// awaits the grid's own routine. They are stored in a member because SetupCell reads them later.
engine::Routine ListsScreen::ShowFootballers(int number) {
    footballers = ManyFootballers();
    footballers.resize(static_cast<std::size_t>(number));
    return GridList->Show("UI/Other/Prefabs/FootballerGridItem", {ListSetBase::ListNodeType::RosterItem, 6},
                          footballers.size(), {this, &ListsScreen::SetupCell});
}

void ListsScreen::SetupCell(int index, ObjectPtr node) {
    const int id = footballers[static_cast<std::size_t>(index)].UserFootballer->id;
    // The name follows the ID, not the index: index 0 becomes FootballerItem1.
    node->name = "FootballerItem" + std::to_string(id);
    auto cell = node->Get<game::GridListItem>();
    cell->ShowFootballer(id, game::FootballerIcon::ViewType::SquadRoster, game::FootballerSortType::Lv);
    cell->GetGridItemTouch()->SetUp({this, [this, id] { Choose(id); }});
    // Passes false for IDs that end in 9, such as 9, 19 and 29.
    cell->GetGridItemTouch()->SetIconPossibleTouch(id % 10 != 9);
    const auto found = std::ranges::find(chosen, id);
    // If `chosen` is {7, 3}, footballer 3 gets number 2. One who isn't chosen gets 3, one past the
    // end, together with a false flag.
    const int number = static_cast<int>(found - chosen.begin()) + 1;  // in the order of selection
    cell->GetGridItemTouch()->SetActiveSelectFrame(found != chosen.end(), number);
}

void ListsScreen::Choose(int id) {
    // Toggles the footballer: erase returns how many entries it removed, and only 0 leads to an
    // insertion.
    if (!std::erase(chosen, id)) chosen.push_back(id);
    // All cells need a refresh, not just the touched one: removing 7 from {7, 3, 5} moves 3 and 5
    // up to numbers 1 and 2.
    GridList->Rebind();
}

engine::Routine ListsScreen::ShowRows() {
    co_await Rows->Show("UI/ListRow", {ListSetBase::ListNodeType::MissionList}, entryCount,
                        {this, [this](int index, ObjectPtr row) { SetupRow(index, row); }});
}

void ListsScreen::ShowPlainRows() {
    PlainRows->Show("UI/ListRow", 8, {this, &ListsScreen::SetupRow});
    // The rows are requested first, as the animation works on the list's scroll rect. It runs as a
    // routine of its own, so ShowTab doesn't wait for it.
    StartRoutine(MenuDirection::EnterRowList(PlainRows->GetScrollRect(), true));
}

void ListsScreen::SetupRow(int index, ObjectPtr row) {
    constexpr int items[] = {4, 3001, 1, 7021, 9001, 4002};
    // The six items repeat: index 7 takes items[1], which is 3001, and its count reads "x8".
    const int item = items[index % std::size(items)];
    row->GetInChildren<game::ItemIcon>(true)->SetupWithMasterData(game::ItemIcon::ViewType::PresentList,
                                                                  item);

    const auto& texts = game::TextManager::Instance();
    auto write = [&](const char* name, const std::string& text) {
        row->Find(name)->Get<engine::Text>()->SetText(text);
    };
    const game::ItemMaster master = game::ItemDatabase::Get(item);
    write("Title", texts.GetString(master.NameTk));
    write("Description", texts.GetString(master.DescriptionTk));
    write("Count", "x" + std::to_string(index + 1));
}

REGISTER_COMPONENT(ListsScreen)
