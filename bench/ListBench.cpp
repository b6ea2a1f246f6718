// Scrolling 1,000 footballers: a frame without the drawing, in which every third one brings a new line of
// cards. The limit is 2 ms.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/World.h"
#include "engine/storage/Folders.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/net/UserFootballerManager.h"
#include "game/ui/lists/GridListSet.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

using namespace game;

namespace {

constexpr int footballerCount = 1000;

class Roster {
public:
    Roster() : folder(std::filesystem::temp_directory_path() / "list-bench") {
        engine::SetDeviceFolder(folder);
        DeploymentSettings::Set("passphrase", "grass");
        DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
        TextManager::Instance().LoadMasterText();
        AssetBundleManager::Instance()->Initialize();
        PutAssetsOnDevice();
        Fill();
        auto canvas = engine::SceneObject::New("Canvas")->AddComponent<engine::Canvas>()->Object();
        list = engine::Instantiate<GridListSet>("UI/Other/Prefabs/GridListSet", canvas);
        list->SetNodeSizeAndSetupCustomScroll(ListSetBase::ListNodeType::RosterItem);
        ListSetBase::UpdateNode update(list, [this](int index, engine::Ptr<engine::SceneObject> node) {
            node->SetActive(index >= 0 && index < footballerCount);
            if (node->ActiveSelf()) Show(index, node->Get<GridListItem>());
        });
        list->StartRoutine(
            list->InitializeGridSet(engine::Prefab::Find("UI/Other/Prefabs/FootballerGridItem"), 42,
                                    footballerCount, update, 6, false));
        for (int i = 0; i < 5; ++i) Frame(0);
        for (int i = 0; i < 42; ++i) Show(i, list->GridItemList[static_cast<std::size_t>(i)]);
    }
    ~Roster() {
        list = nullptr;
        engine::World::Clear();
        std::filesystem::remove_all(folder);
    }

    void Frame(float scrolled) {
        engine::Transform& content = list->GetScrollRect()->Content->transform;
        glm::vec2 place = content.AnchoredPosition();
        if (place.y > 160 * 178 || place.y < 0) way = -way;
        content.SetAnchoredPosition(place + glm::vec2(0, way * scrolled));
        engine::StepFrame(1.0 / 30);
        for (engine::Canvas* canvas : engine::Canvas::BackmostFirst())
            benchmark::DoNotOptimize(canvas->UpdateContent().Quads().version);
    }

    int shown = 0;  // cards that were set up

private:
    void Fill() {
        auto cards = FootballerDatabase::GetAll();
        List<UserFootballer> all = Empty;
        for (int i = 0; i < footballerCount; ++i) {
            auto footballer = std::make_shared<UserFootballer>();
            footballer->id = i + 1;
            footballer->footballer_id = cards[static_cast<std::size_t>(i) % cards.size()].Id;
            footballer->level = 1 + i % 60;
            footballer->stamina = i % 101;
            footballer->max_stamina = 100;
            footballer->get_dt = "2026-12-01 12:00:00";
            all.push_back(footballer);
            entries.push_back(std::make_shared<GridListNodeData>());
            entries.back()->InitializeForUserFootballer(footballer, nullptr,
                                                        FootballerGridPositionType::None);
        }
        UserFootballerManager::Instance()->UserAllFootballerList = all;
    }
    void Show(int index, const engine::Ptr<GridListItem>& cell) {
        ++shown;
        cell->SetUpForRosterMemberList(*entries[static_cast<std::size_t>(index)],
                                       ListSetBase::ListNodeType::RosterItem, FootballerSortType::Lv, nullptr,
                                       nullptr, true);
    }

    std::string folder;
    std::vector<std::shared_ptr<GridListNodeData>> entries;
    engine::Ptr<GridListSet> list;
    float way = 1;
};

void ScrollFootballers(benchmark::State& state) {
    Roster roster;
    for (int i = 0; i < 600; ++i) roster.Frame(60);  // every portrait has been seen
    roster.shown = 0;
    for (auto _ : state) roster.Frame(60);
    state.counters["cards a frame"] = benchmark::Counter(roster.shown, benchmark::Counter::kAvgIterations);
}
BENCHMARK(ScrollFootballers)->Unit(benchmark::kMillisecond);

void FootballersAtRest(benchmark::State& state) {
    Roster roster;
    for (int i = 0; i < 100; ++i) roster.Frame(0);
    for (auto _ : state) roster.Frame(0);
}
BENCHMARK(FootballersAtRest)->Unit(benchmark::kMillisecond);

}  // namespace
