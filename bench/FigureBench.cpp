// Twenty-two footballers of a match: a frame in which all are posed, five of them while one motion takes over
// from another, up to the matrices that move their corners. Beside it the same arithmetic on flat arrays;
// four times that is the limit.
#include <benchmark/benchmark.h>

#include "engine/anim/Animator.h"
#include "engine/core/World.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/Figure.h"
#include "engine/resources/Resources.h"

using namespace engine;

namespace {

constexpr int menCount = 22, fadingCount = 5;
constexpr float frame = 1 / 30.0f;

void PoseOf22(benchmark::State& state) {
    std::vector<Ptr<Animator>> men;
    std::vector<Ptr<MeshRenderer>> renderers;
    for (int i = 0; i < menCount; ++i) {
        auto man = SceneObject::New("man");
        auto figure = man->AddComponent<Figure>();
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
        if (frames++ % 4 == 0)  // within the 0.15 seconds that it takes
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
    const std::vector<glm::mat4>& binds = model->bodies.front().mesh->bindMatrices;
    Pose pose, over;
    double time = 0;
    for (auto _ : state) {
        time += frame;
        for (int man = 0; man < menCount; ++man) {
            run->Sample(time, false, pose);
            if (man < fadingCount) jog->Sample(time, false, over), pose.MixIn(over, 0.5f);
            for (std::size_t i = 0; i < binds.size(); ++i) {
                glm::mat4 local = glm::mat4_cast(pose.turns[i]);
                local[3] = glm::vec4(model->nodes[i].position, 1);
                world[i] = parents[i] < 0 ? local : world[parents[i]] * local;
                benchmark::DoNotOptimize(world[i] * binds[i]);
            }
        }
    }
}
BENCHMARK(PoseOf22OnFlatArrays)->Unit(benchmark::kMicrosecond);

void ReadingAllMotions(benchmark::State& state) {
    auto bytes = *Resources::Bytes("FootBaller/Body/footballer", {".glb"});
    for (auto _ : state) benchmark::DoNotOptimize(Model::Read(bytes, "footballer"));
}
BENCHMARK(ReadingAllMotions)->Unit(benchmark::kMillisecond);

}  // namespace
