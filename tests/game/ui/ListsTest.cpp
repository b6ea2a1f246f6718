/*
 * Checks scrolling lists that reuse a small number of cells, the touch handling of these cells,
 * and the pager and total display that accompany a list. ListsTest loads a scene with a grid, and
 * ShowCells fills it with cells named after their entries, which lets VisibleIndices verify what
 * is displayed and where. CellsTest places two cells by hand and moves simulated fingers over
 * them, recording taps and long presses as text. Touch positions depend on the scroll offset and
 * the screen size, so they are computed after these have been set.
 */
#include <set>

#include "engine/core/Screen.h"
#include "game/cards/lists/GridListSet.h"
#include "game/cards/lists/TotalViewSet.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/lists/PagerSet.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/widgets/ButtonCaller.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;
using Kind = ListSetBase::ListNodeType;

namespace {

class ListsTest : public TouchFixture {
protected:
    // The prefabs must be stored in `files` before the scene is loaded. The grid in the scene has
    // a height of 600, which determines how many cells are needed.
    ListsTest() {
        files["Scenes/Lists"] = R"([ { "name": "Canvas", "Canvas": {}, "children": [
            { "use": "UI/Other/Prefabs/GridListSet", "name": "Grid", "at": ["center", 0, 0, 1284, 600] } ] } ])";
        files["Test/Cell"] = R"({ "name": "Cell", "pivot": [0, 1], "at": ["top-left", 0, 0, 200, 170],
            "Image": {}, "Button": {}, "CanvasGroup": {} })";
        engine::World::LoadScene("Lists");
        grid = engine::World::FindFirst<GridListSet>();
    }

    // Displays a list with `count` entries. The name of each cell is the index of its entry.
    void ShowCells(std::size_t count, Kind kind = Kind::RosterList) {
        // Called whenever a cell receives an entry, both at first and when it is reused during
        // scrolling.
        ListSetBase::UpdateNode name(grid, [this](int index, ObjectPtr node) {
            ++updates;
            node->name = std::to_string(index);
        });
        auto setUp = grid->StartRoutine(grid->Show("Test/Cell", {kind, columns}, count, name));
        // Show is a routine that takes several frames to finish. No cell may be examined before it
        // has ended.
        RunUntil([&] { return !setUp.IsRunning(); });
        Run(40);
        // Forgets the updates of the first display, so that tests only count those caused by
        // scrolling.
        updates = 0;
    }
    void ScrollTo(float y) {
        engine::Transform& content = grid->GetScrollRect()->Content->transform;
        // A larger y moves the content up and shows later rows. The x position is kept, and one
        // frame lets the list react.
        content.SetAnchoredPosition({content.AnchoredPosition().x, y});
        Run(1);
    }
    // Returns the indices of all visible entries. Also checks the positions of their cells.
    std::set<int> VisibleIndices() {
        std::set<int> indices;
        for (const auto& node : grid->GetBaseNodeList()) {
            // A hidden cell displays no entry, so its name must not be counted.
            if (!node->ActiveSelf()) continue;
            int index = std::stoi(node->name);
            // Entry 8, for example, is in column 8 % 6 = 2 and row 8 / 6 = 1, so its cell is at
            // (416, -178). The y axis points up, so lower rows have negative positions.
            EXPECT_EQ(node->transform.AnchoredPosition(),
                      glm::vec2(cellWidth * (index % columns), -rowHeight * (index / columns)));
            indices.insert(index);
        }
        return indices;
    }

    // A cell measures 200 x 170, and the gap is 8 in both directions.
    static constexpr int columns = 6, cellWidth = 208, rowHeight = 178;  // sizes include the gaps
    engine::Ptr<GridListSet> grid;
    int updates = 0;  // number of cells updated since ShowCells
};

TEST_F(ListsTest, LongListsRecycleTheirCells) {
    constexpr int rows = 167;                   // 1000 / 6, rounded up
    constexpr std::size_t cells = 7 * columns;  // seven rows cover the visible part of the list
    ShowCells(1000);
    EXPECT_EQ(VisibleIndices().size(), cells);
    // The content is as high as all 167 rows, 29726 units, although only seven rows of cells
    // exist.
    EXPECT_EQ(grid->GetScrollRect()->Content->transform.Size().y, rows * rowHeight);

    ScrollTo(rowHeight * 100 + 50);
    std::set<int> indices = VisibleIndices();
    // The offset is 17850, and row 100 starts at 17800. The first row with cells is nevertheless
    // row 99, which starts with entry 594, so one row above the visible part is kept ready.
    EXPECT_EQ(*indices.begin(), 99 * columns);
    EXPECT_EQ(indices.size(), cells);

    grid->Rebind();
    // Rebind assigns the entries again but must not change the scroll position or the choice of
    // entries.
    EXPECT_EQ(VisibleIndices(), indices);

    // Cells without an entry must be hidden: after the last entry, and above the first row when the list is
    // dragged down.
    ScrollTo(rowHeight * rows - 600);
    // The last row contains only the entries 996 to 999. Its two remaining cells have no entry and
    // would add wrong indices if they were visible.
    EXPECT_EQ(*VisibleIndices().rbegin(), 999);

    ScrollTo(-100);
    indices = VisibleIndices();
    EXPECT_EQ(*indices.begin(), 0);
    // The top row of cells lies above entry 0 now, so these six cells are hidden and 36 remain.
    EXPECT_EQ(indices.size(), cells - columns);

    // Scrolling through the whole list has reused the original 42 cells without creating more.
    EXPECT_EQ(grid->GetBaseNodeList().size(), cells);
    EXPECT_FALSE(Loading::Instance()->IsLimit());
}

TEST_F(ListsTest, AListReachesItsEndAfterTheWindowHasBecomeTaller) {
    // 100 entries in six columns need 17 rows. Seven rows of cells cover 7 * 178 = 1246 units,
    // which isn't enough for the new height of 1300.
    constexpr int rows = 17, height = 1300;
    ShowCells(100);
    grid->transform().SetSize({1284, height});
    // The content is 3026 units high, so its end is reached at the offset 1726.
    ScrollTo(rowHeight * rows - height);
    EXPECT_EQ(*VisibleIndices().rbegin(), 99);
}

TEST_F(ListsTest, EachCellIsUpdatedOnceAfterARepeatedShow) {
    ShowCells(100);
    ShowCells(100);
    ScrollTo(rowHeight * 2 + 1);
    // At the offset 357 the first row of cells is row 1 instead of row 0. A single row has been
    // reused, which means six updates. If the first display were still active, there would be
    // more.
    EXPECT_EQ(updates, columns);

    ShowCells(100);
    // Another Show starts at the top, even though the list was scrolled before.
    EXPECT_EQ(grid->GetScrollRect()->Content->transform.AnchoredPosition().y, 0);

    ShowCells(8);  // all entries are visible, so no cell is recycled
    EXPECT_EQ(grid->GetBaseNodeList().size(), 8u);
    EXPECT_FALSE(grid->GetNothingText()->IsActiveAndEnabled());

    ScrollTo(400);
    EXPECT_EQ(updates, 0);

    // Without entries, the list displays a message instead of cells.
    ShowCells(0);
    EXPECT_TRUE(grid->GetNothingText()->IsActiveAndEnabled());
    EXPECT_EQ(grid->GetNothingText()->GetText(), TextOf("NOTHING_EXISIT_GRID_LIST_ITEM"));
}

TEST_F(ListsTest, ASecondShowReplacesTheCellsOfTheFirst) {
    std::vector<engine::RoutineHandle> showRoutines;
    // The second Show starts while the first one hasn't finished. There is no function to fill the
    // cells, which must be accepted too.
    for (int i = 0; i < 2; ++i)
        showRoutines.push_back(
            grid->StartRoutine(grid->Show("Test/Cell", {Kind::RosterList, columns}, 12, nullptr)));
    RunUntil([&] { return !showRoutines[0].IsRunning() && !showRoutines[1].IsRunning(); });
    // If both calls added their cells, there would be 24.
    EXPECT_EQ(grid->GetContainer()->Children().size(), 12u);

    Run(40);
    EXPECT_FALSE(Loading::Instance()->IsLimit());
}

// Clear can be called while Show is still running, for example if the player applies a filter and immediately
// closes the list.
TEST_F(ListsTest, AListClearedDuringShowStaysEmpty) {
    // Any call of this function fails the test, because no cell may be filled after Clear.
    ListSetBase::UpdateNode fill(grid, [](int, ObjectPtr) { ADD_FAILURE() << "the list was cleared"; });
    auto setUp = grid->StartRoutine(grid->Show("Test/Cell", {Kind::RosterList, columns}, 12, fill));
    // No frame is run in between, so Show can't have finished yet.
    grid->Clear();
    // Show must still come to an end after Clear, and must not leave the loading limit active.
    RunUntil([&] { return !setUp.IsRunning(); });
    Run(40);

    EXPECT_TRUE(grid->GetContainer()->Children().empty());
    EXPECT_FALSE(Loading::Instance()->IsLimit());
}

TEST_F(ListsTest, AListWithoutSizesDoesNotHang) {
    // ShowCells waits until Show has ended, so this line also checks that Show finishes for a kind
    // without sizes.
    ShowCells(100, Kind::None);
    ScrollTo(50);
    EXPECT_EQ(updates, 0);
}

// A list with the cells A and B, which record taps and long presses.
class CellsTest : public ListsTest {
protected:
    CellsTest() {
        // ShowItem in AddCell refers to item 3001, so the tables must be set first.
        SetSampleTables();
        AddCell("A", 100);
        AddCell("B", 400);
        // The content must be higher than the 600 units of the grid. Otherwise there would be
        // nothing to scroll.
        grid->GetScrollRect()->Content->transform.SetSize({1000, 2000});
        Run(2);
    }

    void AddCell(const char* name, float x) {
        auto cell = engine::Instantiate<GridListItem>("UI/Other/Prefabs/ItemGridItem",
                                                      grid->GetScrollRect()->Content);
        cell->transform().SetAnchoredPosition({x, -20});
        cell->ShowItem(UserItem{.item_id = 3001}, ItemIcon::ViewType::Emblems);
        cell->Object()->name = name;
        // The first function is for taps and the second for long presses. Both append a word, so
        // `events` shows the number and the order of the calls.
        cell->GetGridItemTouch()->SetUp([this] { events += "tap "; }, [this] { events += "long "; });
        cells.push_back(cell);
    }
    // Moves the finger at a constant speed.
    void Move(glm::vec2 from, glm::vec2 offset, int frames) {
        // Starts at 1, because TouchDown has already reported the start. An offset of 25 in 3
        // frames gives about 8.3, 16.7 and finally exactly 25.
        for (int i = 1; i <= frames; ++i) {
            engine::Input::TouchMove(0, from + offset * (static_cast<float>(i) / static_cast<float>(frames)));
            Run(1);
        }
    }
    glm::vec2 CenterOf(int cell) { return Middle(cells[static_cast<std::size_t>(cell)]->Object()); }
    float ScrollOffset() { return grid->GetScrollRect()->Content->transform.AnchoredPosition().y; }

    std::vector<engine::Ptr<GridListItem>> cells;
    std::string events;
};

TEST_F(CellsTest, DistinguishesTapsLongPressesAndDrags) {
    struct {
        glm::vec2 offset;  // movement of the finger
        int hold;          // number of frames before the finger moves or is lifted
        const char* events;
    } cases[] = {
        {.offset = {0, 0}, .hold = 1, .events = "tap "},
        // Still a tap, because the finger moves less than 20 pixels.
        {.offset = {15, -5}, .hold = 1, .events = "tap "},
        // A drag that scrolls the list.
        {.offset = {0, 25}, .hold = 1, .events = ""},
        // A horizontal drag. The list only scrolls vertically.
        {.offset = {-25, 0}, .hold = 1, .events = ""},
        // A press of more than half a second.
        {.offset = {0, 0}, .hold = 20, .events = "long "},
    };

    for (const auto& c : cases) {
        events.clear();
        grid->GetScrollRect()->SetVerticalPosition(1);  // scrolls back to the top after the previous case
        Run(1);

        // Computed for every case after scrolling back, because the cell moves with the list.
        const glm::vec2 start = CenterOf(0);
        engine::Input::TouchDown(0, start);
        Run(c.hold);
        // Without movement, the finger is lifted where it went down.
        if (c.offset != glm::vec2(0)) Move(start, c.offset, 3);
        engine::Input::TouchUp(0, start + c.offset);
        // A tap disables the cells for a moment, so the next case has to wait until they react
        // again.
        Run(60);

        SCOPED_TRACE(testing::Message()
                     << "offset " << c.offset.x << ", " << c.offset.y << ", hold " << c.hold);
        EXPECT_EQ(events, c.events);
        // The flag is shared by all buttons. If it stayed set after a touch, the cells would
        // ignore later ones.
        EXPECT_FALSE(ButtonCaller::IsRepeatedGuradBusy);
    }
}

TEST_F(CellsTest, ATapBrieflyDisablesAllCells) {
    Tap(cells[0]->Object());
    Tap(cells[1]->Object());
    // The second tap comes while the cells are still disabled, so only one event is recorded.
    EXPECT_EQ(events, "tap ");
    Run(60);  // until the cells react again
}

TEST_F(CellsTest, ATapMayMoveFurtherOnAVeryLargeScreen) {
    // On the usual screen, 25 pixels are already a drag, as the cases of the test above show. The
    // limit must grow with the screen size.
    const glm::vec2 initialScreenSize = engine::Screen::Size(), offset(25, 0);
    engine::Screen::SetSize({3840, 2160});
    Run(2);
    // The cell is at a different place on the larger screen, so its centre is only computed after
    // the change.
    const glm::vec2 start = CenterOf(0);
    engine::Input::TouchDown(0, start);
    Run(1);
    Move(start, offset, 3);
    engine::Input::TouchUp(0, start + offset);
    Run(5);
    engine::Screen::SetSize(initialScreenSize);
    EXPECT_EQ(events, "tap ");
}

TEST_F(CellsTest, TheListDoesntScrollDuringALongPress) {
    grid->GetScrollRect()->IsLongTouchExternl = true;
    const glm::vec2 start = CenterOf(0);
    const glm::vec2 offset(0, 100);
    // The long press comes first. It leaves the list at the top, so `start` is still correct for
    // the drag.
    for (bool isHeld : {true, false}) {
        engine::Input::TouchDown(0, start);
        Run(isHeld ? 20 : 1);
        // Moves 20 pixels per frame. The first step is used up by recognizing the drag, and the
        // other four scroll the list.
        Move(start, offset, 5);
        // Scrolling only starts once the drag is recognized, so the list moves by 80 of the 100 pixels.
        EXPECT_NEAR(ScrollOffset(), isHeld ? 0 : 80, 1) << (isHeld ? "long press" : "drag");

        engine::Input::TouchUp(0, start + offset);
        Run(10);
    }
}

TEST_F(CellsTest, SlowDragsScrollTheListUntilTheirEnd) {
    grid->GetScrollRect()->IsLongTouchExternl = true;
    // The empty space is 250 pixels below the cell, so a touch there hits the list but no cell.
    const glm::vec2 cell = CenterOf(0), emptySpace = cell - glm::vec2(0, 250), offset(0, 300);
    constexpr int frames = 30;  // longer than the threshold for a long press
    for (glm::vec2 start : {cell, emptySpace}) {
        grid->GetScrollRect()->SetVerticalPosition(1);
        engine::Input::TouchDown(0, start);
        Run(1);
        Move(start, offset, frames);
        // The finger moves 10 pixels per frame, and a little of the distance is lost until the
        // drag is recognized. Most of the 300 pixels must arrive, even after the time for a long
        // press has passed.
        EXPECT_GT(ScrollOffset(), 250) << (start == cell ? "from a cell" : "from empty space");
        engine::Input::TouchUp(0, start + offset);
        Run(60);
    }
}

TEST_F(CellsTest, ATapDoesntAffectTheNextTouch) {
    grid->GetScrollRect()->IsLongTouchExternl = true;
    int clicks = 0;
    // Counts clicks of the button itself, independently of the functions passed to SetUp.
    cells[0]->Get<engine::Button>()->OnClick.Add([&] { ++clicks; });
    const glm::vec2 beside = CenterOf(0) - glm::vec2(0, 250);

    // 15 pixels are too few for a drag, and 100 are enough. Neither touch is on the cell, so the
    // only click must come from the tap.
    for (float offset : {15.0f, 100.0f}) {
        clicks = 0;
        Tap(cells[0]->Object());
        Run(20);  // longer than the threshold for a long press

        engine::Input::TouchDown(0, beside);
        Run(1);
        Move(beside, {0, offset}, 5);
        engine::Input::TouchUp(0, beside + glm::vec2(0, offset));
        Run(20);
        EXPECT_EQ(clicks, 1) << "offset " << offset;
    }
    // The last touch was a real drag, so the list must have scrolled. The preceding tap hasn't
    // blocked it.
    EXPECT_GT(ScrollOffset(), 50);
}

// A list may disable a cell with SetIconPossibleTouch before it calls SetUp. SetUp must not enable the cell
// again.
TEST_F(CellsTest, ListsCanDisableCells) {
    auto touch = cells[0]->GetGridItemTouch();
    // Starts with the disabled state. The second round shows that the cell can be enabled again.
    for (bool isPossible : {false, true}) {
        events.clear();
        touch->SetIconPossibleTouch(isPossible);
        touch->SetUp([this] { events += "tap "; });

        Tap(cells[0]->Object());
        Run(20);
        EXPECT_EQ(events, isPossible ? "tap " : "");
    }
}

TEST_F(CellsTest, OnlyOneCellCanBePressedAtATime) {
    engine::Input::TouchDown(0, CenterOf(0));
    engine::Input::TouchDown(1, CenterOf(1));
    Run(1);
    engine::Input::TouchUp(1, CenterOf(1));
    Run(1);
    // The first finger still holds cell A, so lifting the second finger from cell B has no effect.
    EXPECT_EQ(events, "");

    // Cell A can no longer report the end of its press. Cell B must become usable all the same.
    engine::DestroyNow(cells[0]->Object());  // the cell is destroyed while it is pressed
    Run(10);
    Tap(cells[1]->Object());
    EXPECT_EQ(events, "tap ");
}

TEST_F(ListsTest, ThePagerIsLimitedToTheNumberOfPages) {
    SetSampleTables();
    TextManager::Instance().LoadMasterText();
    auto pager = engine::Instantiate<PagerSet>("UI/Other/Prefabs/PagerSet");
    int changes = 0;
    pager->SetChanged([&](auto) { ++changes; });
    auto text = [&] { return pager->Object()->Find("Page")->Get<engine::Text>()->GetText(); };

    // 30 rows fill two pages, so the requested page 7 is reduced to 2.
    pager->SetRowListPage(7, 30);
    EXPECT_EQ(text(), "2 / 2");

    pager->OnIncButton();
    // The last page is already displayed, so there is no change to report. Setting the page from
    // code isn't reported either.
    EXPECT_EQ(changes, 0);

    pager->OnMinButton();
    EXPECT_EQ(changes, 1);
    // There is no page before the first one, so only the button for the next page can be pressed.
    EXPECT_FALSE(pager->Object()->Find("DecButton")->Get<engine::Button>()->Interactable);
    EXPECT_TRUE(pager->Object()->Find("IncButton")->Get<engine::Button>()->Interactable);

    // 75 rows fill exactly three pages.
    pager->SetRowListPage(3, 75);
    pager->OnMinButton();
    EXPECT_EQ(text(), "1 / 3");

    pager->OnIncButton();
    EXPECT_EQ(text(), "2 / 3");

    pager->OnMaxButton();
    EXPECT_EQ(text(), "3 / 3");

    pager->OnDecButton();
    EXPECT_EQ(text(), "2 / 3");

    pager->SetRowListPage(100, 2500);
    // 2500 rows would need 100 pages, but the pager stops at 99 for both numbers. CalcMaxPage
    // doesn't apply this limit.
    EXPECT_EQ(text(), "99 / 99");
}

// An empty list still has one page. A full page of 25 rows doesn't start another one, but row 26
// does.
TEST(PagerSet, APageHas25Rows) {
    for (auto [rows, pages] : {std::pair(0, 1), {25, 1}, {26, 2}, {2500, 100}})
        EXPECT_EQ(PagerSet::CalcMaxPage(rows), pages) << rows << " rows";
}

TEST_F(ListsTest, ThePlusButtonDisappearsAtTheMaximumRosterSize) {
    // The configured maximum is compared with the number of slots that the player has added, not
    // with the size of the roster.
    SetTable("m_config", "[{Id: 1, ConfigKey: 'MAX_INVENTORY_COUNT', Value: '3'}]");
    auto total = engine::Instantiate<TotalViewSet>("UI/Other/Prefabs/TotalViewSet");
    auto plus = total->Object()->Find("PlusButton");
    auto text = [&] { return total->Object()->Find("Total")->Get<engine::Text>()->GetText(); };

    total->SetCount(-5);
    EXPECT_EQ(text(), "0");

    total->SetCount(1500, 2000, [] {});
    // The displayed count is limited to three digits, while GetCount still returns the real
    // number. The maximum isn't shortened.
    EXPECT_EQ(text(), "999 / 2000");
    EXPECT_EQ(total->GetCount(), 1500);
    EXPECT_FALSE(plus->ActiveSelf()) << "the button is hidden before login";

    auto player = std::make_shared<UserData>();
    // The manager shares this object with the test, so changes to `player` below are visible to
    // the button.
    UserDataManager::Instance()->UserData = player;
    for (auto [bought, isShown] : {std::pair(2, true), {3, false}}) {
        player->add_inventory_count = bought;
        // The button isn't updated by a change of the player data alone. With 2 of 3 there is room
        // for one more, and with 3 of 3 the button disappears.
        total->UpdateAction([] {});
        EXPECT_EQ(plus->ActiveSelf(), isShown) << bought << " of 3";
    }
}

}  // namespace
