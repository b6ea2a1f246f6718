// Measures the time per frame, excluding drawing, while lists of 1,000 footballers, shop offers or items are
// scrolled. About every third frame fills a new row with data. Limit: 2 ms.
//
// ChooseMaterials measures a tap that selects or deselects a footballer for a training session, including the
// next frame. Limit: 5 ms.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "bench/FrameWithoutDrawing.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/cards/lists/GridListSet.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/footballers/training/TrainingMemberList.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/masterdata/item/ShopItemSetDatabase.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/shop/ShopListItem.h"
#include "game/ui/lists/RowListSetPool.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

using namespace game;

namespace {

// In the six columns of Roster, 1,000 cards make 167 rows, the last one with four cards.
constexpr int footballerCount = 1000;

// Replaces the footballers of the player's club with `count` new ones.
void CreateClubFootballers(int count) {
    // At least one master row must exist, because the index is taken modulo the number of rows.
    auto cards = FootballerDatabase::GetAll();
    List<UserFootballer> footballers = Empty;
    for (int i = 0; i < count; ++i) {
        auto footballer = std::make_shared<UserFootballer>();
        // The ID is unique, while footballer_id repeats once the master rows run out. With 300
        // rows, footballer 300 gets row 0 again.
        footballer->id = i + 1;
        footballer->footballer_id = cards[static_cast<std::size_t>(i) % cards.size()].Id;
        // Levels run from 1 to 60 and start over at i = 60. Stamina runs from 0 to 100 and starts
        // over at i = 101, so it stays within max_stamina.
        footballer->level = 1 + i % 60;
        footballer->stamina = i % 101;
        footballer->max_stamina = 100;
        footballer->get_dt = "2026-12-01 12:00:00";
        footballers.push_back(footballer);
    }
    UserFootballerManager::Instance()->UserAllFootballerList = footballers;
}

// Displays a list and scrolls it. The constructor also installs all master tables and assets.
template <class ListSet>
class ScrolledList {
public:
    // Subclass constructors run after this one and depend on it: they read footballers, shop
    // offers and items from the master tables loaded here, and they use the list created at the
    // end. The passphrase function is set before the save data is initialized.
    explicit ScrolledList(const char* prefab)
        : folder(std::filesystem::temp_directory_path() / "list-bench") {
        engine::SetDeviceFolder(folder);
        DeploymentSettings::Set("passphrase", "grass");
        EncryptUtility::EncryptPassphraseFunc = GetSavePassphrase;
        SaveDataUtility::Initialize();
        DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
        TextManager::Instance().LoadMasterText();
        AssetBundleManager::Instance()->Initialize();
        InstallAssetBundles();
        // RunFrameWithoutDrawing updates the draw lists of the canvases, so the list has to be
        // below a canvas for this work to be measured.
        auto canvas = engine::SceneObject::New("Canvas")->AddComponent<engine::Canvas>()->Object();
        list = engine::Instantiate<ListSet>(prefab, canvas);
    }
    ~ScrolledList() {
        // Gives up the pointer to the list before the world is cleared. The folder is deleted
        // last, when the scene no longer exists.
        list = nullptr;
        engine::World::Clear();
        std::filesystem::remove_all(folder);
    }

    // Scrolls by a number of pixels and runs a frame. Changes direction at both ends of the list.
    void Scroll(float distance) {
        engine::Transform& content = list->GetScrollRect()->Content->transform;
        const glm::vec2 position = content.AnchoredPosition();
        constexpr float endMargin = 1200;  // larger than the screen, so the last rows never appear
        // One step back must bring the position within the limits again, or the direction would
        // flip in the next frame too. With a content height of 20,000 and steps of 60, the
        // position reaches 18,840, exceeds the limit of 18,800 and returns to 18,780, from where
        // scrolling goes on upwards.
        const bool isAtEnd = position.y > content.Size().y - endMargin || position.y < 0;
        if (isAtEnd) direction = -direction;
        content.SetAnchoredPosition(position + glm::vec2(0, direction * distance));
        // The frame runs after the move, so the time includes the list's reaction to the new
        // position.
        RunFrameWithoutDrawing();
    }

    // A distance of 0 leaves the content in place, while routines such as Show get frames to
    // continue in.
    void Wait(int frameCount) {
        for (int i = 0; i < frameCount; ++i) Scroll(0);
    }

protected:
    engine::Ptr<ListSet> list;

private:
    std::string folder;
    float direction = 1;
};

// The player's footballers, displayed as a grid of cards.
class Roster : public ScrolledList<GridListSet> {
public:
    Roster() : ScrolledList("UI/Other/Prefabs/GridListSet") {
        // The footballers must exist before the list is shown, because fillCell uses the cell
        // index directly as an index into them. Both counts are footballerCount, so no modulo is
        // needed here.
        CreateClubFootballers(footballerCount);
        // The lambda captures this, so the Roster must stay at its address as long as the list
        // fills cells.
        engine::Action<int, engine::Ptr<engine::SceneObject>> fillCell(
            list, [this](int index, engine::Ptr<engine::SceneObject> cell) {
                ++boundCards;
                const auto& footballers = UserFootballerManager::Instance()->UserAllFootballerList;
                cell->Get<GridListItem>()->ShowFootballer(footballers[static_cast<std::size_t>(index)]->id,
                                                          FootballerIcon::ViewType::SquadRoster,
                                                          FootballerSortType::Lv);
            });
        const ListSetBase::ListOptions options{
            .type = ListSetBase::ListNodeType::RosterItem, .columns = 6, .isAnimation = false};
        list->StartRoutine(
            list->Show("UI/Other/Prefabs/FootballerGridItem", options, footballerCount, fillCell));
        // Show is a routine that can take several frames, so the constructor runs some before the
        // list is used.
        Wait(5);
    }

    int boundCards = 0;  // number of cards that have been filled with a footballer's data
};

// The list for selecting footballers for a training session.
class MaterialList : public ScrolledList<TrainingMemberList> {
public:
    MaterialList() : ScrolledList("UI/Growth/Prefabs/TrainingMemberList") {
        CreateClubFootballers(500);
        list->StartRoutine(ChooseMaterials(list));
        // Runs two seconds of game time, so that the list is open before its cells are collected.
        // Cells created later would be missing from the vector.
        for (int i = 0; i < 60; ++i) RunFrameWithoutDrawing();
        cells = list->Object()->GetAllInChildren<GridItemTouch>();
    }
    // Sends the three events of a tap in the order of a real one, then runs the frame that reacts
    // to it. The index isn't checked, so at least ten cells must have been found for the
    // benchmark.
    void Tap(std::size_t cell) {
        engine::PointerEvent finger;
        cells[cell]->OnPointerDown(finger);
        cells[cell]->OnPointerUp(finger);
        cells[cell]->OnPointerClick(finger);
        RunFrameWithoutDrawing();
    }

private:
    // The coroutine is static and takes the pointer by value, so its frame holds its own copy and
    // doesn't depend on the MaterialList.
    static engine::Routine ChooseMaterials(engine::Ptr<TrainingMemberList> list) {
        const auto& footballers = UserFootballerManager::Instance()->UserAllFootballerList;
        // Refers to an element of the manager's list, which must not be replaced while the choice
        // is open. The first footballer is the one to be trained, and he is also part of the range
        // passed as the selection.
        const auto& trainedFootballer = footballers[0];
        co_await list->Choose(ListSetBase::ListNodeType::TrainingEnhancementMaterial,
                              {footballers.begin(), footballers.end()}, {}, trainedFootballer);
    }

    std::vector<engine::Ptr<GridItemTouch>> cells;
};

// The offers of the shop, displayed as rows.
class Offers : public ScrolledList<RowListSetPool> {
public:
    Offers() : ScrolledList("UI/Other/Prefabs/RowListSetPool") {
        // Creates one offer per master row, with the stock at its maximum.
        for (const auto& set : ShopItemSetDatabase::GetAll()) {
            auto offer = std::make_shared<ShopItemListData>();
            offer->id = set.Id;
            offer->description_tk = set.DescriptionTk;
            offer->cost_type = set.CostType;
            offer->cost_value = set.CostValue;
            offer->item_set_count = set.ItemSetCount;
            offer->now_stock = set.MaxStock;
            offer->max_stock = set.MaxStock;
            offer->end_dt = "2036-12-31 23:59:59";
            offers.push_back(offer);
        }

        engine::Action<int, engine::Ptr<engine::SceneObject>> fillCell(
            list, [this](int index, engine::Ptr<engine::SceneObject> row) {
                // Repeats the offers to fill 1,000 rows: with 30 offers, row 31 shows offer 1. At
                // least one offer must exist. The offers are a member because rows are filled long
                // after the constructor has returned.
                row->Get<ShopListItem>()->SetItem(*offers[static_cast<std::size_t>(index) % offers.size()],
                                                  [](int) {});
            });
        const ListSetBase::ListOptions options{.type = ListSetBase::ListNodeType::MissionList,
                                               .isAnimation = false};
        list->StartRoutine(list->Show("UI/Shop/Prefabs/ShopRow", options, 1000, fillCell));
        Wait(5);
    }

private:
    List<ShopItemListData> offers;
};

// The player's items, displayed as a grid.
class Items : public ScrolledList<GridListSet> {
public:
    Items() : ScrolledList("UI/Other/Prefabs/GridListSet") {
        // Creates one stack of 12 for each item in the master table.
        for (const auto& master : ItemDatabase::GetAll()) {
            auto item = std::make_shared<UserItem>();
            item->item_id = master.Id;
            item->num = 12;
            items.push_back(item);
        }

        engine::Action<int, engine::Ptr<engine::SceneObject>> fillCell(
            list, [this](int index, engine::Ptr<engine::SceneObject> cell) {
                // Repeats the items in the same way as the offers, so the table must not be empty.
                cell->Get<GridListItem>()->ShowItem(*items[static_cast<std::size_t>(index) % items.size()],
                                                    ItemIcon::ViewType::Items);
            });
        const ListSetBase::ListOptions options{.type = ListSetBase::ListNodeType::NormalItemList,
                                               .columns = 6};
        list->StartRoutine(list->Show("UI/Other/Prefabs/ItemGridItem", options, 1000, fillCell));
        Wait(5);
    }

private:
    std::vector<std::shared_ptr<UserItem>> items;
};

// Scrolls through the whole list, so that all images are loaded before the measurement.
template <class ListSet>
void LoadImages(ScrolledList<ListSet>& list, float distancePerFrame) {
    // At 60 pixels per frame this covers 36,000 pixels, at 35 it covers 21,000. In a shorter list,
    // Scroll turns around and passes the same rows again.
    for (int i = 0; i < 600; ++i) list.Scroll(distancePerFrame);
}

// The library may call this function several times with different iteration counts. Each call
// builds a new Roster, outside the measured time.
void ScrollFootballers(benchmark::State& state) {
    Roster roster;
    LoadImages(roster, 60);
    // Drops the cards filled by the constructor and by LoadImages, because the counter is divided
    // by the measured iterations only. If every third frame fills a row of six, it shows 2.
    roster.boundCards = 0;
    for (auto _ : state) roster.Scroll(60);
    state.counters["cards per frame"] =
        benchmark::Counter(roster.boundCards, benchmark::Counter::kAvgIterations);
}
BENCHMARK(ScrollFootballers)->Unit(benchmark::kMillisecond);

void ChooseMaterials(benchmark::State& state) {
    MaterialList list;
    std::size_t cell = 0;
    for (auto _ : state) {
        list.Tap(cell);
        // Cycles through the cells 0 to 9. The first ten taps select them, the next ten deselect
        // them, so the selection doesn't grow with the number of iterations.
        cell = (cell + 1) % 10;
    }
}
BENCHMARK(ChooseMaterials)->Unit(benchmark::kMillisecond);

void ScrollOffers(benchmark::State& state) {
    Offers shop;
    LoadImages(shop, 35);
    for (auto _ : state) shop.Scroll(35);
}
BENCHMARK(ScrollOffers)->Unit(benchmark::kMillisecond);

void ScrollItems(benchmark::State& state) {
    Items inventory;
    LoadImages(inventory, 60);
    for (auto _ : state) inventory.Scroll(60);
}
BENCHMARK(ScrollItems)->Unit(benchmark::kMillisecond);

// Shows what the list costs per frame while it stands still, for comparison with
// ScrollFootballers. The 100 frames before the loop let it settle.
void IdleFootballerList(benchmark::State& state) {
    Roster roster;
    roster.Wait(100);
    for (auto _ : state) roster.Scroll(0);
}
BENCHMARK(IdleFootballerList)->Unit(benchmark::kMillisecond);

}  // namespace
