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
        // Searches backwards, which is faster for components that were enabled recently.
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

// The active components that override OnFirstFrame, OnFrame and OnLateFrame, respectively.
HookList firstFrameHooks, frameHooks, lateFrameHooks;
std::vector<Ptr<SceneObject>> objectsToDestroy;
std::vector<Ptr<Component>> componentsToDestroy;

constexpr int stageCount = static_cast<int>(Stage::Drawing) + 1;
// The functions registered with RunEveryFrame, by stage. These are deques, because adding a function must not
// relocate the one that is running.
std::array<std::deque<std::function<void()>>, stageCount> frameFunctions;

void RunFrameFunctions(Stage stage) {
    auto& functions = frameFunctions[static_cast<int>(stage)];
    for (std::size_t i = 0; i < functions.size(); ++i)
        RunCatchingErrors("a per-frame function", functions[i]);
}

// Repeats until nothing is left, because destroying an object can request the destruction of others.
void DestroyPending() {
    while (!objectsToDestroy.empty() || !componentsToDestroy.empty()) {
        for (const auto& component : std::exchange(componentsToDestroy, {})) DestroyNow(component);
        for (const auto& object : std::exchange(objectsToDestroy, {})) DestroyNow(object);
    }
}

}  // namespace

void UpdateLists::Add(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.overridesOnFirstFrame && !component.hasRunFirstFrame) firstFrameHooks.Add(component);
    if (type.overridesOnFrame) frameHooks.Add(component);
    if (type.overridesOnLateFrame) lateFrameHooks.Add(component);
}

void UpdateLists::Remove(Component& component) {
    const TypeInfo& type = component.Type();
    if (type.overridesOnFirstFrame && !component.hasRunFirstFrame) firstFrameHooks.Remove(component);
    if (type.overridesOnFrame) frameHooks.Remove(component);
    if (type.overridesOnLateFrame) lateFrameHooks.Remove(component);
}

void UpdateLists::RunFirstFrames() {
    while (!firstFrameHooks.IsEmpty()) {
        for (const auto& component : firstFrameHooks.TakeAll()) {
            if (!component || !component->IsActiveAndEnabled() || component->hasRunFirstFrame) continue;
            component->hasRunFirstFrame = true;
            RunCatchingErrors("OnFirstFrame", [&] { component->OnFirstFrame(); });
        }
    }
}

void RunEveryFrame(Stage stage, std::function<void()> function) {
    frameFunctions[static_cast<int>(stage)].push_back(std::move(function));
}

void StepFrame(double seconds) {
    Time::Advance(seconds);
    RunFrameFunctions(Stage::Input);
    UpdateLists::RunFirstFrames();
    frameHooks.Run("OnFrame", [](Component& c) { c.OnFrame(); });
    RunFrameFunctions(Stage::Hooks);
    RunFrameFunctions(Stage::Physics);
    RoutineScheduler::RunFrame();
    RunFrameFunctions(Stage::Routines);
    RunFrameFunctions(Stage::Tweens);
    RunFrameFunctions(Stage::Clips);
    UpdateLists::RunFirstFrames();
    lateFrameHooks.Run("OnLateFrame", [](Component& c) { c.OnLateFrame(); });
    RunFrameFunctions(Stage::LateHooks);
    DestroyPending();
    RunFrameFunctions(Stage::Destruction);
    RunFrameFunctions(Stage::Drawing);
}

void RunCatchingErrors(const char* name, const std::function<void()>& function) {
    try {
        function();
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
