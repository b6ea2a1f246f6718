#pragma once
#include <functional>

namespace engine {

// The stages of a frame, in execution order.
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

// Registers a function that runs in this stage of every frame. Functions of the same stage run in the order
// they were registered. Systems outside the core, such as input and tweens, are updated in this way.
void RunEveryFrame(Stage stage, std::function<void()> function);

// Runs one frame and advances the clock by this many seconds.
void StepFrame(double seconds);

// Calls the function and logs any exception, so an error in a hook or handler doesn't end the frame. The log
// message starts with `name`.
void RunCatchingErrors(const char* name, const std::function<void()>& function);

}  // namespace engine
