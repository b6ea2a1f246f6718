#pragma once
#include <coroutine>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Ptr.h"

// Routines are coroutines that run over many frames. A routine does nothing until it is started; it then runs
// immediately up to its first wait. Each frame resumes every waiting routine at most once, in the order they
// were started. A routine that waits for another routine continues in the same frame in which the other
// routine ends. Destroying the owner of a routine stops the routine. Stopping runs the destructors of local
// variables, so locks and busy flags should be scoped objects.
//
// Write coroutines as functions with by-value parameters, never as lambdas with captures: the captures may
// be destroyed before the coroutine resumes from its first wait.
namespace engine {

class Component;
class RoutineState;
struct RoutinePromise;

// Type-erased handle to the coroutine of a Routine or Task.
struct RoutineCoroutine : std::coroutine_handle<RoutinePromise> {
    using Base = std::coroutine_handle<RoutinePromise>;
    RoutineCoroutine(std::nullptr_t = nullptr) {}
    template <class P>
    RoutineCoroutine(std::coroutine_handle<P> other) : Base(Base::from_address(other.address())) {}
};

// Return type of routines without a result. Routines with a result return a Task.
class Routine {
public:
    struct promise_type;
    using Coroutine = RoutineCoroutine;

    Routine() = default;
    Routine(Routine&& other) noexcept : coroutine(std::exchange(other.coroutine, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(coroutine, other.coroutine);
        return *this;
    }
    ~Routine() {
        if (coroutine) coroutine.destroy();
    }

    explicit operator bool() const { return coroutine != nullptr; }

    // Inside a routine, co_await OtherRoutine(...) runs the other routine as a nested routine.
    bool await_ready() const { return !coroutine; }
    void await_suspend(Coroutine outer);
    void await_resume() const {}

protected:
    friend class RoutineScheduler;
    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}

    Coroutine coroutine;
};

// Handle to a started routine. Copies refer to the same routine. An empty handle behaves like the handle of a
// finished routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    RoutineHandle(const RoutineHandle& other);
    RoutineHandle(RoutineHandle&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    ~RoutineHandle();
    RoutineHandle& operator=(RoutineHandle other) noexcept {
        std::swap(state, other.state);
        return *this;
    }

    bool IsRunning() const;
    bool WasStopped() const;  // true if the routine was stopped before it finished
    void Stop();

    // `co_await handle` waits until the routine has finished. If it is stopped instead, the waiting routine
    // never resumes; use WhenEnded to avoid that.
    bool await_ready() const { return !IsRunning() && !WasStopped(); }
    void await_suspend(Routine::Coroutine waiter) const;
    void await_resume() const {}

private:
    friend class RoutineScheduler;
    friend struct WhenEnded;
    explicit RoutineHandle(RoutineState* state);
    void AddWaiter(Routine::Coroutine waiter, bool resumesWhenStopped) const;

    RoutineState* state = nullptr;
};

// co_await WhenEnded{handle} waits until the routine has finished or has been stopped.
struct WhenEnded {
    RoutineHandle handle;
    bool await_ready() const { return !handle.IsRunning(); }
    void await_suspend(Routine::Coroutine waiter) const;
    void await_resume() const {}
};

// Used by awaitable types such as Frames: the coroutine resumes when isMet(awaitable) returns true. The
// condition is checked once per frame, beginning with the next one.
using WaitCondition = bool (*)(void* awaitable);
void SuspendUntil(WaitCondition isMet, void* awaitable, Routine::Coroutine waiter);

struct NextFrame {
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter) const {
        auto isMet = [](void*) { return true; };
        SuspendUntil(isMet, nullptr, waiter);
    }
    void await_resume() const {}
};

// Waits for a number of frames. With 0 frames, the routine continues immediately.
struct Frames {
    int framesLeft;
    explicit Frames(int count) : framesLeft(count) {}
    bool await_ready() const { return framesLeft <= 0; }
    void await_suspend(Routine::Coroutine waiter) {
        auto countFrame = [](void* frames) {
            int& framesLeft = static_cast<Frames*>(frames)->framesLeft;
            --framesLeft;
            return framesLeft <= 0;
        };
        SuspendUntil(countFrame, this, waiter);
    }
    void await_resume() const {}
};

// co_await Seconds(n) waits for n seconds in game time, co_await UnscaledSeconds(n) in unscaled time (see
// Time.h). Both wait at least until the next frame.
struct Seconds {
    double endTime;
    explicit Seconds(double seconds);
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter);
    void await_resume() const {}
};
struct UnscaledSeconds {
    double endTime;
    explicit UnscaledSeconds(double seconds);
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter);
    void await_resume() const {}
};

// Waits until the condition is true. The condition is checked immediately, then once per frame.
template <class Condition>
struct Until {
    Condition condition;
    explicit Until(Condition condition) : condition(std::move(condition)) {}
    bool await_ready() { return condition(); }
    void await_suspend(Routine::Coroutine waiter) {
        auto isMet = [](void* until) { return static_cast<bool>(static_cast<Until*>(until)->condition()); };
        SuspendUntil(isMet, this, waiter);
    }
    void await_resume() const {}
};

// Waits until all given routines have finished.
Routine WhenAll(std::vector<RoutineHandle> handles);

// State of a started routine. `outermost` is the routine's own coroutine. `innermost` is the coroutine to
// resume next: the most deeply nested one.
class RoutineState {
private:
    friend class RoutineScheduler;
    friend class RoutineHandle;
    friend class Routine;
    friend struct RoutinePromise;
    friend void SuspendUntil(WaitCondition isMet, void* awaitable, Routine::Coroutine waiter);

    enum class Status : std::uint8_t { Running, Ended, Stopped };

    int references = 0;
    Status status = Status::Running;
    bool isResuming = false;
    Routine::Coroutine outermost;
    Routine::Coroutine innermost;
    Component* owner = nullptr;
    WaitCondition waitCondition = nullptr;
    void* awaitable = nullptr;         // the argument of waitCondition
    std::uint64_t waitStartFrame = 0;  // frame when the wait for waitCondition began; 0: no such wait
    bool waitsForRoutine = false;
    // The routines that wait until this one has ended.
    struct Waiter {
        RoutineHandle routine;
        bool resumesWhenStopped;
    };
    std::vector<Waiter> waiters;
};

// Base class for the promise types of Routine and Task.
struct RoutinePromise {
    using Coroutine = RoutineCoroutine;
    RoutinePromise() = default;
    // If the routine is a member function of a component or scene object, or takes a reference to one as its
    // first parameter, the promise keeps that object in memory until the routine ends.
    template <class First, class... Rest>
    explicit RoutinePromise(First& first, Rest&...) {
        if constexpr (std::is_base_of_v<RefCounted, First>)
            keepAlive = Ptr<RefCounted>(const_cast<std::remove_const_t<First>*>(&first));
    }

    std::suspend_always initial_suspend() const noexcept { return {}; }
    // Makes the coroutine that awaited this one the innermost again.
    struct ReturnToOuter {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Coroutine ended) const noexcept;
        void await_resume() const noexcept {}
    };
    ReturnToOuter final_suspend() const noexcept { return {}; }
    void unhandled_exception() noexcept;

    RoutineState* state = nullptr;
    Coroutine outer;  // the coroutine that awaits this one, or null
    Ptr<RefCounted> keepAlive;
};

struct Routine::promise_type : RoutinePromise {
    using RoutinePromise::RoutinePromise;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    void return_void() const {}
};

// A routine that returns a value, as in `std::string name = co_await AskForName()`. If the routine ends with
// an error, the value is T{}.
template <class T>
class Task : public Routine {
public:
    struct promise_type : RoutinePromise {
        using RoutinePromise::RoutinePromise;
        Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
        void return_value(T result) { value = std::move(result); }
        T value{};
    };
    T await_resume() {
        return std::move(
            std::coroutine_handle<promise_type>::from_address(coroutine.address()).promise().value);
    }

private:
    explicit Task(Coroutine coroutine) : Routine(coroutine) {}
};

// Starts, resumes and stops routines. The frame loop calls RunFrame once per frame.
class RoutineScheduler {
public:
    static RoutineHandle Start(Routine routine, Component* owner);
    static void StopAllOf(Component* owner);
    static void RunFrame();
    static int RunningCount();

private:
    friend class RoutineHandle;
    static void Resume(RoutineState& state);
    // Checks the condition that the routine waits for. An error in the condition stops the routine.
    static bool IsWaitOver(RoutineState& state);
    static void Stop(RoutineState& state);
    // Destroys the routine's coroutine and resumes the routines that wait for it. If it was stopped, only
    // those that wait with WhenEnded resume.
    static void Finish(RoutineState& state, RoutineState::Status status);
};

}  // namespace engine
