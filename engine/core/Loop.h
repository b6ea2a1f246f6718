#pragma once
#include <functional>

namespace engine {

// The stages of a frame, in execution order. Systems outside the core (input, tweens, drawing…) use AddStep
// at start-up to register functions that run in every frame. Functions of the same stage run in the order
// they were added.
enum class Stage {
    Input,  // handles pointer events, key events and web responses
    Hooks,  // calls OnFirstFrame of new components, then OnFrame of all components
    Physics,
    Routines,
    Tweens,
    Clips,        // advances UI clips and animators, and sends their events
    LateHooks,    // calls OnLateFrame
    Destruction,  // destroys the objects and components that were passed to Destroy
    Drawing,
};

void AddStep(Stage stage, std::function<void()> step);

// Runs one frame and advances the clock by this many seconds.
void StepFrame(double seconds);

// Calls `run` and logs any exception, so an error in a hook or handler doesn't end the frame. The log message
// starts with `name`.
void RunCatchingErrors(const char* name, const std::function<void()>& run);

}  // namespace engine
