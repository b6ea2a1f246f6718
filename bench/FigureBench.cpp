// Calculates the poses of the 22 footballers of a match in one frame, up to the joint matrices for skinning.
// Five of them blend two motions. The baseline is the same arithmetic on flat arrays. Limit: four times the
// baseline.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "engine/anim/Animator.h"
#include "engine/core/Loop.h"
#include "engine/core/World.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/SkinnedModel.h"
#include "engine/resources/Resources.h"
#include "engine/storage/Folders.h"
#include "game/assets/AssetBundleManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/models/FootballerAssets.h"
#include "game/models/FootballerModelParentController.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

using namespace engine;

namespace {

constexpr int menCount = 22, fadingCount = 5;
constexpr float frame = 1 / 30.0f;

void PoseOf22(benchmark::State& state) {
    std::vector<Ptr<Animator>> men;
    std::vector<Ptr<MeshRenderer>> renderers;
    for (int i = 0; i < menCount; ++i) {
        auto man = SceneObject::New("man");
        auto figure = man->AddComponent<SkinnedModel>();
        figure->Materials = {std::make_shared<Material>(Material{.Name = "mt_body"})};
        figure->Show({Model::Load("FootBaller/Body/body_00002")});
        auto animator = man->AddComponent<Animator>();
        animator->Motions = MotionTable::Load("FootBaller/Body/footballer");
        animator->HasRootMotion = true;
        animator->Play(i % 2 ? "run" : "idle_ready");
        animator->Advance(i * 0.1f);
        men.push_back(animator);
        renderers.push_back(man->Get<MeshRenderer>());
    }
    int frames = 0;
    for (auto _ : state) {
        if (frames++ % 4 == 0)  // before the blend of 0.15 seconds ends
            for (int i = 0; i < fadingCount; ++i) men[i]->Play(frames % 8 == 1 ? "jog" : "sprint");
        for (const auto& man : men) man->Advance(frame);
        for (const auto& renderer : renderers)
            for (std::size_t i = 0; i < renderer->Joints.size(); ++i)
                benchmark::DoNotOptimize(renderer->Joints[i]->transform.WorldMatrix() *
                                         renderer->Mesh->bindMatrices[i]);
    }
    men.clear();
    renderers.clear();
    World::Clear();
}
BENCHMARK(PoseOf22)->Unit(benchmark::kMicrosecond);

void PoseOf22OnFlatArrays(benchmark::State& state) {
    ModelRef model = Model::Load("FootBaller/Body/footballer");
    auto run = model->FindMotion("run"), jog = model->FindMotion("jog");
    std::vector<int> parents;
    for (const Model::Node& node : model->nodes) parents.push_back(node.parent);
    std::vector<glm::mat4> world(model->nodes.size());
    const std::vector<glm::mat4>& binds = model->meshes.front().mesh->bindMatrices;
    Pose pose, over;
    double time = 0;
    for (auto _ : state) {
        time += frame;
        for (int man = 0; man < menCount; ++man) {
            run->Sample(time, false, pose);
            if (man < fadingCount) jog->Sample(time, false, over), pose.Blend(over, 0.5f);
            for (std::size_t i = 0; i < binds.size(); ++i) {
                glm::mat4 local = glm::mat4_cast(pose.rotations[i]);
                local[3] = glm::vec4(model->nodes[i].position, 1);
                world[i] = parents[i] < 0 ? local : world[parents[i]] * local;
                benchmark::DoNotOptimize(world[i] * binds[i]);
            }
        }
    }
}
BENCHMARK(PoseOf22OnFlatArrays)->Unit(benchmark::kMicrosecond);

// Loads 18 footballers that aren't cached, from the files on the device to the complete figures. Measures the
// total time and the longest frame. Limit: 30 frames.
void NewSquad(benchmark::State& state) {
    const auto device = std::filesystem::temp_directory_path() / "figure-bench";
    SetDeviceFolder(device);
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    auto assets = game::AssetBundleManager::Instance();
    assets->Initialize();
    InstallAssetBundles();
    Model::Load(game::SimpleFootballerModelController::Motions);
    double longest = 0;
    for (auto _ : state) {
        assets->FlushCache();
        game::FootballerAssets::CacheClear();
        auto parent = SceneObject::New("Squad")->AddComponent<game::FootballerModelParentController>();
        std::vector<game::FootballerAppearance> looks(18);
        for (int i = 0; i < 18; ++i) looks[i].footballerID = 10011 + i * 10;
        for (const auto& look : looks) parent->StartRoutine(parent->Load(look));
        while (parent->IsLoading()) {
            const auto start = std::chrono::steady_clock::now();
            StepFrame(frame);
            longest = std::max(
                longest,
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        }
        DestroyNow(parent->Object());
    }
    state.counters["longest frame in ms"] = longest;
    World::Clear();
    std::filesystem::remove_all(device);
}
BENCHMARK(NewSquad)->Unit(benchmark::kMillisecond);

void ReadingAllMotions(benchmark::State& state) {
    auto bytes = *Resources::Bytes("FootBaller/Body/footballer", {".glb"});
    for (auto _ : state) benchmark::DoNotOptimize(Model::Read(bytes, "footballer"));
}
BENCHMARK(ReadingAllMotions)->Unit(benchmark::kMillisecond);

}  // namespace
