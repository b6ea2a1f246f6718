#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <deque>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/LoopLists.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/TypeInfo.h"

namespace engine {
namespace {

// Components in the order in which they were switched on. Removal leaves a gap until the next pass, so that
// hooks may switch anything on and off while the list runs.
class HookList {
public:
    void Add(Component& component) { components.emplace_back(&component); }
    void Remove(Component& component) {
        auto found = std::find_if(components.rbegin(), components.rend(),
                                  [&](const auto& c) { return c.Raw() == &component; });
        if (found != components.rend()) *found = nullptr, gaps = true;
    }
    template <class Hook>
    void Run(const char* what, Hook hook) {
        if (std::exchange(gaps, false)) std::erase_if(components, [](const auto& c) { return !c.Raw(); });
        for (std::size_t i = 0, end = components.size(); i < end; ++i) {
            Ptr<Component> component = components[i];
            if (!component) continue;
            try {
                hook(*component);
            } catch (const std::exception& e) {
                LogError(std::string(what) + " of " + component->Type().name +
                         " ended with an error: " + e.what());
            }
        }
    }
    std::vector<Ptr<Component>> TakeAll() { return std::exchange(components, {}); }
    bool IsEmpty() const { return components.empty(); }

private:
    std::vector<Ptr<Component>> components;
    bool gaps = false;
};

HookList firstFrames, frames, lateFrames;
std::vector<Ptr<SceneObject>> doomedObjects;
std::vector<Ptr<Component>> doomedComponents;
std::array<std::deque<std::function<void()>>, 9> steps;  // a running step may add another

void RunSteps(Stage stage) {
    auto& list = steps[static_cast<int>(stage)];
    for (std::size_t i = 0; i < list.size(); ++i) Guarded("a step of the frame", list[i]);
}

void DestroyDoomed() {
    while (!doomedObjects.empty() || !doomedComponents.empty()) {
        for (const auto& component : std::exchange(doomedComponents, {})) DestroyNow(component);
        for (const auto& object : std::exchange(doomedObjects, {})) DestroyNow(object);
    }
}

}  // namespace

void LoopLists::Add(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.hasFirstFrame && !component.ranFirstFrame) firstFrames.Add(component);
    if (type.hasFrame) frames.Add(component);
    if (type.hasLateFrame) lateFrames.Add(component);
}

void LoopLists::Remove(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.hasFirstFrame && !component.ranFirstFrame) firstFrames.Remove(component);
    if (type.hasFrame) frames.Remove(component);
    if (type.hasLateFrame) lateFrames.Remove(component);
}

void LoopLists::RunFirstFrames() {
    while (!firstFrames.IsEmpty()) {
        for (const auto& component : firstFrames.TakeAll()) {
            if (!component || !component->IsActiveAndEnabled() || component->ranFirstFrame) continue;
            component->ranFirstFrame = true;
            Guarded("OnFirstFrame", [&] { component->OnFirstFrame(); });
        }
    }
}

void AddStep(Stage stage, std::function<void()> step) {
    steps[static_cast<int>(stage)].push_back(std::move(step));
}

void StepFrame(double seconds) {
    Time::Advance(seconds);
    RunSteps(Stage::Input);
    LoopLists::RunFirstFrames();
    frames.Run("OnFrame", [](Component& c) { c.OnFrame(); });
    RunSteps(Stage::Hooks);
    RunSteps(Stage::Physics);
    RoutineScheduler::RunFrame();
    RunSteps(Stage::Routines);
    RunSteps(Stage::Tweens);
    RunSteps(Stage::Clips);
    LoopLists::RunFirstFrames();
    lateFrames.Run("OnLateFrame", [](Component& c) { c.OnLateFrame(); });
    RunSteps(Stage::LateHooks);
    DestroyDoomed();
    RunSteps(Stage::Destruction);
    RunSteps(Stage::Drawing);
}

void Guarded(const char* what, const std::function<void()>& run) {
    try {
        run();
    } catch (const std::exception& e) {
        LogError(std::string(what) + " ended with an error: " + e.what());
    }
}

void Destroy(const Ptr<SceneObject>& object) {
    if (object) doomedObjects.push_back(object);
}

void Destroy(const Ptr<Component>& component) {
    if (component) doomedComponents.push_back(component);
}

}  // namespace engine
