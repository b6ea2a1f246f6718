#pragma once

namespace engine {

class Component;

// The components whose hooks a frame runs, kept by their waking and turning off.
struct LoopLists {
    static void Add(Component& component);
    static void Remove(Component& component);
    // New components get their first-frame hook before any other of the frame's hooks reaches them.
    static void RunFirstFrames();
};

}  // namespace engine
