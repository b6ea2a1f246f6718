#pragma once
#include <functional>

namespace engine {

// The stages of a frame, in their order. Systems outside the core (input, tweens, drawing…) add their step to
// one of them once, at start-up; steps of a stage run in the order in which they were added.
enum class Stage {
    Input,  // pointer and key events, replies of web requests
    Hooks,  // OnFirstFrame of new components, OnFrame
    Physics,
    Routines,
    Tweens,
    Clips,        // UI clips and animators, root motion, clip events
    LateHooks,    // OnLateFrame
    Destruction,  // what Destroy was asked for
    Drawing,
};

void AddStep(Stage stage, std::function<void()> step);

// One frame that took the given time; tests pass 1/30 second or what they choose.
void StepFrame(double seconds);

// Runs a hook or handler; an error that leaves it is logged and ends only that.
void Guarded(const char* what, const std::function<void()>& run);

}  // namespace engine
