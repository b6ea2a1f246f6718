#pragma once

namespace engine {

class Component;

// The components whose per-frame hooks are called. Components are added when they are enabled and removed
// when they are disabled.
struct UpdateLists {
    static void Add(Component& component);
    static void Remove(Component& component);
    // Calls OnFirstFrame for new components. Must be called before the other per-frame hooks.
    static void RunFirstFrames();
};

}  // namespace engine
