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

// Seconds by which a wait may end early, so rounding errors don't extend it by a whole frame.
constexpr double waitTolerance = 1e-6;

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

void RoutinePromise::ReturnToOuter::await_suspend(Coroutine ended) const noexcept {
    const RoutinePromise& promise = ended.promise();
    promise.state->innermost = promise.outer;
}

void Routine::await_suspend(Coroutine outer) {
    RoutineState* state = outer.promise().state;
    coroutine.promise().state = state;
    coroutine.promise().outer = outer;
    state->innermost = coroutine;  // the scheduler resumes the nested coroutine immediately
}

void SuspendUntil(WaitCondition isMet, void* awaitable, Routine::Coroutine waiter) {
    RoutineState& state = *waiter.promise().state;
    state.waitCondition = isMet;
    state.awaitable = awaitable;
    state.waitStartFrame = Time::Frame();
}

Seconds::Seconds(double seconds) : endTime(Time::Now() + seconds) {}
void Seconds::await_suspend(Routine::Coroutine waiter) {
    auto isOver = [](void* seconds) {
        return Time::Now() >= static_cast<Seconds*>(seconds)->endTime - waitTolerance;
    };
    SuspendUntil(isOver, this, waiter);
}

UnscaledSeconds::UnscaledSeconds(double seconds) : endTime(Time::UnscaledNow() + seconds) {}
void UnscaledSeconds::await_suspend(Routine::Coroutine waiter) {
    auto isOver = [](void* seconds) {
        return Time::UnscaledNow() >= static_cast<UnscaledSeconds*>(seconds)->endTime - waitTolerance;
    };
    SuspendUntil(isOver, this, waiter);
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

void RoutineHandle::AddWaiter(Routine::Coroutine waiter, bool resumesWhenStopped) const {
    RoutineState& waiterState = *waiter.promise().state;
    waiterState.waitsForRoutine = true;
    state->waiters.push_back({RoutineHandle(&waiterState), resumesWhenStopped});
}

void RoutineHandle::await_suspend(Routine::Coroutine waiter) const { AddWaiter(waiter, false); }
void WhenEnded::await_suspend(Routine::Coroutine waiter) const { handle.AddWaiter(waiter, true); }

RoutineHandle RoutineScheduler::Start(Routine routine, Component* owner) {
    if (!routine) return {};

    RoutineHandle handle(new RoutineState);
    RoutineState& state = *handle.state;
    state.owner = owner;
    state.outermost = std::exchange(routine.coroutine, nullptr);
    state.outermost.promise().state = &state;
    state.innermost = state.outermost;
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
    bool isWaiting = false;
    do {
        state.waitStartFrame = 0;
        state.innermost.resume();
        isWaiting = state.waitsForRoutine || state.waitStartFrame != 0;
        // If the coroutine was only suspended because a nested coroutine has begun or ended, continue
        // immediately with the coroutine that is now the innermost.
    } while (state.status == RoutineState::Status::Running && state.innermost && !isWaiting);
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

    const Routine::Coroutine coroutine = std::exchange(state.outermost, nullptr);
    if (coroutine) coroutine.destroy();
    state.innermost = nullptr;

    for (const RoutineState::Waiter& waiter : std::exchange(state.waiters, {})) {
        const bool mayContinue = status == RoutineState::Status::Ended || waiter.resumesWhenStopped;
        if (mayContinue && waiter.routine.IsRunning()) Resume(*waiter.routine.state);
    }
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

bool RoutineScheduler::IsWaitOver(RoutineState& state) {
    // The condition may stop its own routine. `isResuming` then delays the destruction of the coroutine,
    // because the condition is stored in it.
    state.isResuming = true;
    bool isOver = false;
    try {
        isOver = state.waitCondition(state.awaitable);
    } catch (const std::exception& e) {
        LogError(std::string("a routine ended with an error: ") + e.what());
        if (OnRoutineError && state.owner) OnRoutineError(*state.owner);
        Stop(state);
    }
    state.isResuming = false;
    return isOver;
}

void RoutineScheduler::RunFrame() {
    if (isRunningFrame) return;

    isRunningFrame = true;
    for (std::size_t i = 0; i < routines.size(); ++i) {  // by index, because a routine may start others
        const RoutineHandle handle = routines[i];
        RoutineState& state = *handle.state;
        const bool hasJustBegunToWait = state.waitStartFrame >= Time::Frame();
        if (!handle.IsRunning() || state.waitsForRoutine || state.isResuming || hasJustBegunToWait) continue;

        const bool mayContinue = IsWaitOver(state);
        if (state.status == RoutineState::Status::Stopped)
            Finish(state, RoutineState::Status::Stopped);
        else if (mayContinue)
            Resume(state);
    }
    isRunningFrame = false;

    if (hasEndedRoutines) {
        hasEndedRoutines = false;
        std::erase_if(routines, [](const RoutineHandle& routine) { return !routine.IsRunning(); });
    }
}

int RoutineScheduler::RunningCount() {
    int count = 0;
    for (const RoutineHandle& routine : routines) count += routine.IsRunning();
    return count;
}

}  // namespace engine
