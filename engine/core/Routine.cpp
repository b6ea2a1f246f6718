#include "engine/core/Routine.h"

#include <exception>

#include "engine/core/Component.h"
#include "engine/core/Log.h"
#include "engine/core/RoutineError.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

// Running routines, in the order they were started. Routines that have ended are removed after each frame.
// The list is never destroyed, because objects that are destroyed at program exit still access it.
std::vector<RoutineHandle>& routines = *new std::vector<RoutineHandle>;
bool isRunningFrame = false;
bool hasEndedRoutines = false;

}  // namespace

void RoutinePromise::unhandled_exception() noexcept {
    try {
        throw;
    } catch (const std::exception& e) {
        LogError(std::string("a routine ended with an error: ") + e.what());
    } catch (...) {
        LogError("a routine ended with an error");
    }
    if (OnRoutineError && state->owner) OnRoutineError(*state->owner);
}

void RoutinePromise::Finish::await_suspend(Coroutine coroutine) const noexcept {
    auto& promise = coroutine.promise();
    promise.state->innermost = promise.outer;  // the coroutine that awaited this one, or null
}

void Routine::await_suspend(Coroutine outer) {
    RoutineState* state = outer.promise().state;
    coroutine.promise().state = state;
    coroutine.promise().outer = outer;
    state->innermost = coroutine;  // the scheduler resumes the nested coroutine immediately
}

void FrameWait::SuspendOn(Routine::Coroutine waiter, void* wait) const {
    RoutineState& state = *waiter.promise().state;
    state.wait = *this;
    state.waitObject = wait;
    state.waitStartFrame = Time::Frame();
}

Seconds::Seconds(double seconds) : endTime(Time::Now() + seconds) {}
void Seconds::await_suspend(Routine::Coroutine waiter) {
    FrameWait{[](void* wait) {
        return Time::Now() >= static_cast<Seconds*>(wait)->endTime - 1e-6;
    }}.SuspendOn(waiter, this);
}
UnscaledSeconds::UnscaledSeconds(double seconds) : endTime(Time::UnscaledNow() + seconds) {}
void UnscaledSeconds::await_suspend(Routine::Coroutine waiter) {
    FrameWait{[](void* wait) {
        return Time::UnscaledNow() >= static_cast<UnscaledSeconds*>(wait)->endTime - 1e-6;
    }}.SuspendOn(waiter, this);
}

Routine WhenAll(std::vector<RoutineHandle> handles) {
    for (std::size_t i = 0; i < handles.size(); ++i) co_await handles[i];
}

RoutineHandle::RoutineHandle(RoutineState* state) : state(state) { ++state->references; }
RoutineHandle::RoutineHandle(const RoutineHandle& other) : state(other.state) {
    if (state) ++state->references;
}
RoutineHandle::~RoutineHandle() {
    if (state && --state->references == 0) delete state;
}

bool RoutineHandle::IsRunning() const { return state && state->status == RoutineState::Status::Running; }
bool RoutineHandle::WasStopped() const { return state && state->status == RoutineState::Status::Stopped; }

void RoutineHandle::Stop() {
    if (!IsRunning()) return;
    RoutineHandle keepAlive = *this;
    RoutineScheduler::Stop(*keepAlive.state);
}

void RoutineHandle::await_suspend(Routine::Coroutine waiter) const {
    RoutineState& waiterState = *waiter.promise().state;
    waiterState.waitsForRoutine = true;
    if (state) state->waiters.push_back({RoutineHandle(&waiterState), false});
}

void WhenEnded::await_suspend(Routine::Coroutine waiter) const {
    RoutineState& waiterState = *waiter.promise().state;
    waiterState.waitsForRoutine = true;
    handle.state->waiters.push_back({RoutineHandle(&waiterState), true});
}

RoutineHandle RoutineScheduler::Start(Routine routine, Component* owner) {
    if (!routine) return {};
    RoutineHandle handle(new RoutineState);
    RoutineState& state = *handle.state;
    state.owner = owner;
    state.outermost = state.innermost = std::exchange(routine.coroutine, nullptr);
    state.outermost.promise().state = &state;
    if (owner && owner->IsDestroyed()) {
        Stop(state);
        return handle;
    }
    routines.push_back(handle);
    Resume(state);
    return handle;
}

// Runs the routine, including nested ones, up to its next wait. If it ends, resumes the routines that are
// waiting for it.
void RoutineScheduler::Resume(RoutineState& state) {
    state.isResuming = true;
    state.waitsForRoutine = false;
    do {
        state.wait.isOver = nullptr;
        state.waitStartFrame = 0;
        state.innermost.resume();
        // If the coroutine was only suspended because a nested coroutine has begun or ended, continue
        // immediately with the coroutine that is now the innermost.
    } while (state.status == RoutineState::Status::Running && state.innermost && !state.waitsForRoutine &&
             !state.waitStartFrame);
    state.isResuming = false;
    if (state.status == RoutineState::Status::Stopped)
        Finish(state, RoutineState::Status::Stopped);
    else if (!state.innermost)
        Finish(state, RoutineState::Status::Ended);
}

void RoutineScheduler::Finish(RoutineState& state, RoutineState::Status status) {
    RoutineHandle keepAlive(&state);
    state.status = status;
    hasEndedRoutines = true;
    if (auto coroutine = std::exchange(state.outermost, nullptr)) coroutine.destroy();
    state.innermost = nullptr;
    for (auto& waiter : std::exchange(state.waiters, {}))
        if (waiter.routine.IsRunning() && (status == RoutineState::Status::Ended || waiter.alsoWhenStopped))
            Resume(*waiter.routine.state);
}

void RoutineScheduler::Stop(RoutineState& state) {
    state.status = RoutineState::Status::Stopped;
    // A routine that is stopped while its code is running ends at its next wait.
    if (!state.isResuming) Finish(state, RoutineState::Status::Stopped);
}

void RoutineScheduler::StopAllOf(Component* owner) {
    for (std::size_t i = 0; i < routines.size(); ++i)
        if (routines[i].IsRunning() && routines[i].state->owner == owner) RoutineHandle(routines[i]).Stop();
}

void RoutineScheduler::RunFrame() {
    if (isRunningFrame) return;
    isRunningFrame = true;
    for (std::size_t i = 0; i < routines.size(); ++i) {  // by index, because a routine may start others
        RoutineState& state = *routines[i].state;
        if (state.status != RoutineState::Status::Running || state.waitsForRoutine || state.isResuming ||
            state.waitStartFrame >= Time::Frame())
            continue;
        const RoutineHandle keepAlive = routines[i];
        bool isOver = true;
        if (state.wait.isOver) {
            // The condition may stop its own routine. `isResuming` then delays the destruction of the
            // coroutine, because the condition is stored in it.
            state.isResuming = true;
            try {
                isOver = state.wait.isOver(state.waitObject);
            } catch (const std::exception& e) {
                LogError(std::string("a routine ended with an error: ") + e.what());
                if (OnRoutineError && state.owner) OnRoutineError(*state.owner);
                Stop(state);
            }
            state.isResuming = false;
        }
        if (state.status == RoutineState::Status::Stopped)
            Finish(state, RoutineState::Status::Stopped);
        else if (isOver)
            Resume(state);
    }
    isRunningFrame = false;
    if (std::exchange(hasEndedRoutines, false))
        std::erase_if(routines, [](const RoutineHandle& r) { return !r.IsRunning(); });
}

int RoutineScheduler::RunningCount() {
    int count = 0;
    for (const RoutineHandle& r : routines) count += r.IsRunning();
    return count;
}

}  // namespace engine
