// Calculates the poses of the 22 footballers of a match for one frame, including the joint matrices for
// skinning. Five footballers blend two motions. The baseline, FootballerPosesOnFlatArrays, does the same
// calculations on plain arrays instead of scene objects. Limit: four times the baseline.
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

// Both pose benchmarks use these counts, so that they calculate the same number of poses and
// blends. Footballers 0 to 4 blend two motions, and 5 to 21 play a single one.
constexpr int footballerCount = 22, blendingCount = 5;
constexpr float frameSeconds = 1 / 30.0f;

// The caller gets the Animator and the MeshRenderer from the returned object. The model is shown
// before the animator is added and started.
Ptr<SceneObject> CreateFootballer(const char* motion, float motionTime) {
    auto footballer = SceneObject::New("footballer");
    auto figure = footballer->AddComponent<SkinnedModel>();
    figure->Materials = {std::make_shared<Material>(Material{.Name = "mt_body"})};
    figure->Show({Model::Load("FootBaller/Body/body_00002")});

    auto animator = footballer->AddComponent<Animator>();
    animator->Motions = MotionTable::Load("FootBaller/Body/footballer");
    animator->HasRootMotion = true;
    animator->Play(motion);
    // Puts the footballers out of step. FootballerPoses passes 0.1 s times the index, so the last
    // one starts at 2.1 s.
    animator->Advance(motionTime);
    return footballer;
}

void FootballerPoses(benchmark::State& state) {
    std::vector<Ptr<Animator>> animators;
    std::vector<Ptr<MeshRenderer>> renderers;
    for (int i = 0; i < footballerCount; ++i) {
        // Even indices stand idle and odd ones run, 11 of each.
        const auto footballer = CreateFootballer(i % 2 ? "run" : "idle_ready", i * 0.1f);
        animators.push_back(footballer->Get<Animator>());
        renderers.push_back(footballer->Get<MeshRenderer>());
    }

    int frameIndex = 0;
    for (auto _ : state) {
        // Some footballers change their motion every four frames, so they always blend two motions.
        if (frameIndex % 4 == 0) {
            // Frames 0, 8 and 16 start "jog", frames 4, 12 and 20 start "sprint". Successive calls
            // thus ask for different motions.
            const char* motion = frameIndex % 8 == 0 ? "jog" : "sprint";
            for (int i = 0; i < blendingCount; ++i) animators[i]->Play(motion);
        }
        ++frameIndex;

        // The animators advance before the matrices are read, so the matrices belong to the new
        // pose.
        for (const auto& animator : animators) animator->Advance(frameSeconds);
        // Joint i is multiplied by bind matrix i, so both arrays must have the same order. Without
        // DoNotOptimize, the compiler could drop the unused products.
        for (const auto& renderer : renderers)
            for (std::size_t i = 0; i < renderer->Joints.size(); ++i)
                benchmark::DoNotOptimize(renderer->Joints[i]->transform.WorldMatrix() *
                                         renderer->Mesh->bindMatrices[i]);
    }

    // The vectors give up their pointers to the components before the world is cleared.
    animators.clear();
    renderers.clear();
    World::Clear();
}
BENCHMARK(FootballerPoses)->Unit(benchmark::kMicrosecond);

// Reads the motions straight from the model and reuses one pose and one matrix array for the 22
// footballers. They share the same time, which doesn't change the amount of work.
void FootballerPosesOnFlatArrays(benchmark::State& state) {
    const ModelRef model = Model::Load("FootBaller/Body/footballer");
    const auto run = model->FindMotion("run");
    const auto jog = model->FindMotion("jog");
    std::vector<int> parents;
    for (const Model::Node& node : model->nodes) parents.push_back(node.parent);
    std::vector<glm::mat4> worldMatrices(model->nodes.size());
    const std::vector<glm::mat4>& bindMatrices = model->meshes.front().mesh->bindMatrices;

    Pose pose, jogPose;
    double time = 0;
    for (auto _ : state) {
        time += frameSeconds;
        for (int footballer = 0; footballer < footballerCount; ++footballer) {
            run->Sample(time, false, pose);
            // The first five sample a second motion and blend it with a fixed weight of 0.5, which
            // stands for the transition in FootballerPoses.
            if (footballer < blendingCount) {
                jog->Sample(time, false, jogPose);
                pose.Blend(jogPose, 0.5f);
            }

            // Uses i for the bind matrix, the node and the rotation alike, so the joints must be
            // the first nodes of the model, in the same order.
            for (std::size_t i = 0; i < bindMatrices.size(); ++i) {
                // The rotation comes from the motion, the position from the model's node. Column 3
                // of a glm matrix holds the translation.
                glm::mat4 local = glm::mat4_cast(pose.rotations[i]);
                local[3] = glm::vec4(model->nodes[i].position, 1);
                // Parents must come before their children. Node 2 with parent 1 uses the matrix
                // stored one step earlier; if the parent came later, its matrix would still be
                // that of the previous footballer. A negative parent marks a root.
                worldMatrices[i] = parents[i] < 0 ? local : worldMatrices[parents[i]] * local;
                benchmark::DoNotOptimize(worldMatrices[i] * bindMatrices[i]);
            }
        }
    }
}
BENCHMARK(FootballerPosesOnFlatArrays)->Unit(benchmark::kMicrosecond);

// Loads the models of 18 footballers from their files, without using cached data. Measures the total time and
// the longest frame. Loading must finish within 30 frames.
void LoadUncachedSquad(benchmark::State& state) {
    const auto deviceFolder = std::filesystem::temp_directory_path() / "figure-bench";
    SetDeviceFolder(deviceFolder);
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    auto assets = game::AssetBundleManager::Instance();
    assets->Initialize();
    InstallAssetBundles();
    // Loaded before the timed loop, so that the first load of the motions isn't measured.
    Model::Load(game::SimpleFootballerModelController::Motions);

    constexpr int squadSize = 18;
    std::vector<game::FootballerAppearance> appearances(squadSize);
    // Gives the IDs 10011, 10021 and so on up to 10181.
    for (int i = 0; i < squadSize; ++i) appearances[i].footballerID = 10011 + i * 10;
    std::chrono::duration<double, std::milli> longestFrame{};
    for (auto _ : state) {
        // Both caches are emptied in each iteration, because later iterations could otherwise
        // reuse the models of the first one.
        assets->FlushCache();
        game::FootballerAssets::CacheClear();
        auto parent = SceneObject::New("Squad")->AddComponent<game::FootballerModelParentController>();
        // Starts the 18 routines before the first frame, so their loads overlap. The appearances
        // outlive the loop, so they stay valid while the routines are suspended.
        for (const auto& appearance : appearances) parent->StartRoutine(parent->Load(appearance));
        while (parent->IsLoading()) {
            const auto start = std::chrono::steady_clock::now();
            StepFrame(frameSeconds);
            const std::chrono::duration<double, std::milli> duration =
                std::chrono::steady_clock::now() - start;
            // The maximum covers all iterations. Clearing the caches and starting the routines
            // count towards the total time, but not towards this value.
            longestFrame = std::max(longestFrame, duration);
        }
        // Removes the squad within the measured time, so that the next iteration starts without
        // it.
        DestroyNow(parent->Object());
    }

    state.counters["longest frame in ms"] = longestFrame.count();
    World::Clear();
    std::filesystem::remove_all(deviceFolder);
}
BENCHMARK(LoadUncachedSquad)->Unit(benchmark::kMillisecond);

// The file is read once before the loop, so the time covers parsing the bytes but not accessing
// the file.
void ReadAllMotions(benchmark::State& state) {
    auto bytes = *Resources::Bytes("FootBaller/Body/footballer", {".glb"});
    for (auto _ : state) benchmark::DoNotOptimize(Model::Read(bytes, "footballer"));
}
BENCHMARK(ReadAllMotions)->Unit(benchmark::kMillisecond);

}  // namespace
