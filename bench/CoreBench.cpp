#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

using namespace engine;

namespace {

struct Waiter : Component {
    bool Never = false;
    Routine WaitForCondition() {
        co_await Until([this] { return Never; });
    }
    Routine WaitForTime() { co_await Seconds(1e9); }
    Routine WaitOneFrame() { co_await NextFrame(); }
    BOOST_DESCRIBE_CLASS(Waiter, (Component), (Never), (), ())
};
REGISTER_COMPONENT(Waiter)

// Measures a frame with 1,000 waiting coroutines. Limit: 0.2 ms.
void WaitingRoutines(benchmark::State& state) {
    auto owner = SceneObject::New("owner")->AddComponent<Waiter>();
    for (int i = 0; i < 500; ++i) {
        owner->StartRoutine(owner->WaitForTime());
        owner->StartRoutine(owner->WaitForCondition());
    }
    for (auto _ : state) StepFrame(Time::frameLength);
    World::Clear();
}
BENCHMARK(WaitingRoutines)->Unit(benchmark::kMicrosecond);

// Measures how long it takes to start a coroutine and finish it in the next frame.
void StartedRoutine(benchmark::State& state) {
    auto owner = SceneObject::New("owner")->AddComponent<Waiter>();
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) owner->StartRoutine(owner->WaitOneFrame());
        StepFrame(Time::frameLength);
    }
    state.SetItemsProcessed(state.iterations() * 100);
    World::Clear();
}
BENCHMARK(StartedRoutine)->Unit(benchmark::kMicrosecond);

// Instantiates and destroys a prefab of 40 nodes with two components each. Limit: 0.5 ms.
void PrefabOf40Nodes(benchmark::State& state) {
    std::string text = R"({ "name": "top", "at": "stretch", "Image": {}, "Selectable": {}, "children": [)";
    for (int i = 1; i < 40; ++i)
        text += R"({ "at": ["box", 1, 2, 3, 4], "Image": { "Color": "#102030" }, "Waiter": {} },)";
    DetachedObjects originals = Prefab::Read(text + "] }", "bench");
    for (auto _ : state) DestroyNow(Instantiate(originals[0]));
}
BENCHMARK(PrefabOf40Nodes)->Unit(benchmark::kMicrosecond);

}  // namespace
