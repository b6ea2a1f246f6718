#include "tests/tour/screens/ListsScreen.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/net/UserDataManager.h"
#include "game/net/UserFootballerManager.h"
#include "game/ui/MenuDirection.h"
#include "game/ui/design/TextSetter.h"
#include "tests/tour/screens/SampleWorldHere.h"

using game::GridListNodeData, game::MenuDirection, game::ListSetBase, game::UserFootballerManager;

namespace {

constexpr int entryCount = 1000;

std::vector<std::shared_ptr<GridListNodeData>> ManyFootballers(
    const engine::Ptr<engine::SceneObject>& owner) {
    std::vector<std::shared_ptr<GridListNodeData>> entries;
    auto cards = game::FootballerDatabase::GetAll();
    game::List<game::UserFootballer> all = game::Empty;
    for (int i = 0; i < entryCount; ++i) {
        auto footballer = std::make_shared<game::UserFootballer>();
        footballer->id = i + 1;
        footballer->footballer_id = cards[static_cast<std::size_t>(i) % cards.size()].Id;
        footballer->level = i + 1;  // seen on the card
        footballer->stamina = i % 101;
        footballer->max_stamina = 100;
        footballer->pas_base = footballer->dri_base = footballer->sho_base = footballer->cut_base =
            footballer->tkl_base = footballer->blk_base = footballer->vsn_base = footballer->men_base =
                footballer->sav_base = footballer->rsh_base = footballer->jdg_base = footballer->rea_base =
                    footballer->sep_base = footballer->fed_base = 60 + i % 40;
        footballer->get_dt = "2026-12-01 12:00:00";
        all.push_back(footballer);
    }
    UserFootballerManager::Instance()->UserAllFootballerList = all;
    for (const auto& footballer : all) {
        entries.push_back(std::make_shared<GridListNodeData>());
        entries.back()->InitializeForUserFootballer(footballer, owner,
                                                    game::FootballerGridPositionType::None);
    }
    return entries;
}

}  // namespace

void ListsScreen::OnFirstFrame() {
    GiveSampleWorld();
    game::UserDataManager::Instance()->UserData = std::make_shared<game::UserData>();
    for (const auto& setter : engine::World::FindAll<game::TextSetter>()) setter->Setup();
    OnTab(0);
}

void ListsScreen::OnLanguage(int row) {
    GiveTexts(row);
    OnTab(shownTab);
}

void ListsScreen::OnRowsCreated(std::string name, ObjectPtr instance) {
    if (name == "Rows") Rows = instance->Get<game::RowListSetPool>();
    if (name == "PlainRows") PlainRows = instance->Get<game::RowListSet>();
    if (name == "Pager") Pager = instance->Get<game::PagerSet>();
    if (name == "Total") Total = instance->Get<game::TotalViewSet>();
}

void ListsScreen::OnTab(int tab) { StartRoutine(ShowTab(tab)); }

engine::Routine ListsScreen::ShowTab(int tab) {
    shownTab = tab;
    Rows->Object()->SetActive(tab == 1);
    GridList->Object()->SetActive(tab == 0 || tab == 2);
    PlainRows->Object()->SetActive(tab == 3);
    Pager->SetRowListPage(1, entryCount);
    if (tab == 0)
        Total->SetCount(entryCount, 1200, [] {});  // there is room to buy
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

engine::Routine ListsScreen::ShowFootballers(int number) {
    ListType = ListSetBase::ListNodeType::RosterItem;
    GridList->SetNodeSizeAndSetupCustomScroll(ListType);
    auto entries = ManyFootballers(Object());
    entries.resize(static_cast<std::size_t>(number));
    ListSetBase::UpdateNode update(this, [this](int index, ObjectPtr node) {
        engine::Action<> setUp(this, [this, index, node] {
            SetupCell(node->Get<game::GridListItem>(), GetCurrentDataList()[static_cast<std::size_t>(index)]);
        });
        OnUpdateNode(index, node, setUp);
    });
    SetupItem setUp(this, [this](auto cell, auto entry, auto) { SetupCell(cell, entry); });
    co_await UpdatePageProcess(entries, 42, 6, update, setUp);
}

void ListsScreen::SetupCell(engine::Ptr<game::GridListItem> cell, Entry entry) {
    int id = entry->UserFootballer->id;
    cell->Object()->name = game::Format(game::ListNodeBase::FootballerItemTextFormat, id);
    cell->SetUpForRosterMemberList(*entry, ListType, game::FootballerSortType::Lv,
                                   {this, [this](int chosenID, auto touch) { Choose(chosenID, touch); }},
                                   nullptr, id % 10 != 9);
    auto found = std::find(chosen.begin(), chosen.end(), id);
    cell->GetGridItemTouch()->SetActiveSelectFrame(found != chosen.end(),
                                                   static_cast<int>(found - chosen.begin()) + 1);
}

void ListsScreen::Choose(int id, engine::Ptr<game::GridItemTouch> cell) {
    if (std::erase(chosen, id)) {
        cell->SetActiveSelectFrame(false, 0);
        return;
    }
    chosen.push_back(id);
    cell->SetActiveSelectFrame(true, static_cast<int>(chosen.size()));
}

engine::Routine ListsScreen::ShowRows() {
    co_await Rows->Show("UI/ListRow", {ListSetBase::ListNodeType::MissionList}, entryCount,
                        {this, [this](int index, ObjectPtr row) { SetupRow(index, row); }});
}

void ListsScreen::ShowPlainRows() {
    for (int i = static_cast<int>(PlainRows->GetContainer()->Children().size()); i < 8; ++i)
        SetupRow(i, engine::Instantiate("UI/ListRow", PlainRows->GetContainer()));
    MenuDirection::ScrollPtr list = PlainRows->GetScrollRect();
    StartRoutine(MenuDirection::EnterRowList(nullptr, nullptr, list, true));
}

void ListsScreen::SetupRow(int index, ObjectPtr row) {
    const int items[] = {4, 3001, 1, 7021, 9001, 4002};
    int item = items[index % 6];
    row->GetInChildren<game::ItemIcon>(true)->SetupWithMasterData(game::ItemIcon::ViewType::PresentList,
                                                                  item);
    const auto& texts = game::TextManager::Instance();
    auto write = [&](const char* name, const std::string& text) {
        row->Find(name)->Get<engine::Text>()->SetText(text);
    };
    game::ItemMaster master = game::ItemDatabase::Get(item);
    write("Title", texts.GetString(master.NameTk));
    write("Description", texts.GetString(master.DescriptionTk));
    write("Count", "x" + std::to_string(index + 1));
}

REGISTER_COMPONENT(ListsScreen)
