#include "engine/core/Loop.h"

#include <algorithm>
#include <array>
#include <deque>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/TypeInfo.h"
#include "engine/core/UpdateLists.h"

namespace engine {
namespace {

// Components in the order they were enabled. Removing a component leaves a null entry until the next frame,
// so hooks can disable components during the iteration.
class HookList {
public:
    void Add(Component& component) { components.emplace_back(&component); }
    void Remove(Component& component) {
        auto found = std::find_if(components.rbegin(), components.rend(),
                                  [&](const auto& c) { return c.Raw() == &component; });
        if (found != components.rend()) {
            *found = nullptr;
            hasGaps = true;
        }
    }
    template <class Hook>
    void Run(const char* hookName, Hook hook) {
        RemoveGaps();
        // Components that a hook enables are called from the next frame on.
        const std::size_t count = components.size();
        for (std::size_t i = 0; i < count; ++i) {
            Ptr<Component> component = components[i];
            if (!component) continue;
            try {
                hook(*component);
            } catch (const std::exception& e) {
                LogError(std::string(hookName) + " of " + component->Type().name +
                         " ended with an error: " + e.what());
            }
        }
    }
    std::vector<Ptr<Component>> TakeAll() { return std::exchange(components, {}); }
    bool IsEmpty() const { return components.empty(); }

private:
    void RemoveGaps() {
        if (!hasGaps) return;
        std::erase_if(components, [](const auto& component) { return !component.Raw(); });
        hasGaps = false;
    }

    std::vector<Ptr<Component>> components;
    bool hasGaps = false;
};

HookList firstFrames, frames, lateFrames;
std::vector<Ptr<SceneObject>> objectsToDestroy;
std::vector<Ptr<Component>> componentsToDestroy;

constexpr int stageCount = static_cast<int>(Stage::Drawing) + 1;
// The functions registered with AddStep, by stage. These are deques, because adding a function must not
// relocate the one that is running.
std::array<std::deque<std::function<void()>>, stageCount> steps;

void RunSteps(Stage stage) {
    auto& list = steps[static_cast<int>(stage)];
    for (std::size_t i = 0; i < list.size(); ++i) RunCatchingErrors("a per-frame function", list[i]);
}

void DestroyPending() {
    while (!objectsToDestroy.empty() || !componentsToDestroy.empty()) {
        for (const auto& component : std::exchange(componentsToDestroy, {})) DestroyNow(component);
        for (const auto& object : std::exchange(objectsToDestroy, {})) DestroyNow(object);
    }
}

}  // namespace

void UpdateLists::Add(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.hasFirstFrame && !component.hasRunFirstFrame) firstFrames.Add(component);
    if (type.hasFrame) frames.Add(component);
    if (type.hasLateFrame) lateFrames.Add(component);
}

void UpdateLists::Remove(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.hasFirstFrame && !component.hasRunFirstFrame) firstFrames.Remove(component);
    if (type.hasFrame) frames.Remove(component);
    if (type.hasLateFrame) lateFrames.Remove(component);
}

void UpdateLists::RunFirstFrames() {
    while (!firstFrames.IsEmpty()) {
        for (const auto& component : firstFrames.TakeAll()) {
            if (!component || !component->IsActiveAndEnabled() || component->hasRunFirstFrame) continue;
            component->hasRunFirstFrame = true;
            RunCatchingErrors("OnFirstFrame", [&] { component->OnFirstFrame(); });
        }
    }
}

void AddStep(Stage stage, std::function<void()> step) {
    steps[static_cast<int>(stage)].push_back(std::move(step));
}

void StepFrame(double seconds) {
    Time::Advance(seconds);
    RunSteps(Stage::Input);
    UpdateLists::RunFirstFrames();
    frames.Run("OnFrame", [](Component& c) { c.OnFrame(); });
    RunSteps(Stage::Hooks);
    RunSteps(Stage::Physics);
    RoutineScheduler::RunFrame();
    RunSteps(Stage::Routines);
    RunSteps(Stage::Tweens);
    RunSteps(Stage::Clips);
    UpdateLists::RunFirstFrames();
    lateFrames.Run("OnLateFrame", [](Component& c) { c.OnLateFrame(); });
    RunSteps(Stage::LateHooks);
    DestroyPending();
    RunSteps(Stage::Destruction);
    RunSteps(Stage::Drawing);
}

void RunCatchingErrors(const char* name, const std::function<void()>& run) {
    try {
        run();
    } catch (const std::exception& e) {
        LogError(std::string(name) + " ended with an error: " + e.what());
    }
}

void Destroy(const Ptr<SceneObject>& object) {
    if (object) objectsToDestroy.push_back(object);
}

void Destroy(const Ptr<Component>& component) {
    if (component) componentsToDestroy.push_back(component);
}

}  // namespace engine
