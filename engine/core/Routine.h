#pragma once
#include <coroutine>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Ptr.h"

// Routines are functions that go on over many frames. Started, one runs at once up to its first wait; made
// but not started, it does nothing. Every frame resumes each waiting routine at most once, in the order of
// their start; who waits for a routine goes on in the frame in which that one ends. A routine dies with its
// owner; stopping it runs its destructors, so locks and busy flags are scoped objects.
//
// Write coroutines as functions with parameters by value, never as lambdas with captures: those are gone at
// the first wait.
namespace engine {

class Component;
class RoutineState;
struct RoutinePromise;

// Any routine's coroutine, whatever it ends with.
struct RoutineCoroutine : std::coroutine_handle<RoutinePromise> {
    using Base = std::coroutine_handle<RoutinePromise>;
    RoutineCoroutine(std::nullptr_t = nullptr) {}
    template <class P>
    RoutineCoroutine(std::coroutine_handle<P> other) : Base(Base::from_address(other.address())) {}
};

// What a routine function returns.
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

    // co_await Flow(...) inside a routine: runs it as a step of this one.
    bool await_ready() const { return !coroutine; }
    void await_suspend(Coroutine outer);
    void await_resume() const {}

protected:
    friend class RoutineScheduler;
    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}

    Coroutine coroutine;
};

// A started routine. Copies name the same one; an empty handle reads as ended.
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
    bool WasStopped() const;  // ended by Stop or with its owner, not by itself
    void Stop();

    // co_await handle: until it has ended by itself. Who waits for a stopped routine is not resumed.
    bool await_ready() const { return !IsRunning() && !WasStopped(); }
    void await_suspend(Routine::Coroutine waiter) const;
    void await_resume() const {}

private:
    friend class RoutineScheduler;
    friend struct Settled;
    explicit RoutineHandle(RoutineState* state);

    RoutineState* state = nullptr;
};

// co_await Settled{handle}: until it has ended or was stopped.
struct Settled {
    RoutineHandle handle;
    bool await_ready() const { return !handle.IsRunning(); }
    void await_suspend(Routine::Coroutine waiter) const;
    void await_resume() const {}
};

// A wait that is asked once a frame whether it is over.
struct FrameWait {
    bool (*over)(void* wait) = nullptr;  // null: over at the next frame
    void SuspendOn(Routine::Coroutine waiter, void* wait) const;
};

struct NextFrame {
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter) const { FrameWait{}.SuspendOn(waiter, nullptr); }
    void await_resume() const {}
};

// A number of frames; 0 goes on at once.
struct Frames {
    int left;
    explicit Frames(int count) : left(count) {}
    bool await_ready() const { return left <= 0; }
    void await_suspend(Routine::Coroutine waiter) {
        FrameWait{[](void* wait) { return --static_cast<Frames*>(wait)->left <= 0; }}.SuspendOn(waiter, this);
    }
    void await_resume() const {}
};

// Seconds of game time, at least one frame; UnscaledSeconds don't care for the time scale.
struct Seconds {
    double until;
    explicit Seconds(double seconds);
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter);
    void await_resume() const {}
};
struct UnscaledSeconds {
    double until;
    explicit UnscaledSeconds(double seconds);
    bool await_ready() const { return false; }
    void await_suspend(Routine::Coroutine waiter);
    void await_resume() const {}
};

// Until the condition holds; asked at once, then once a frame.
template <class Condition>
struct Until {
    Condition condition;
    explicit Until(Condition condition) : condition(std::move(condition)) {}
    bool await_ready() { return condition(); }
    void await_suspend(Routine::Coroutine waiter) {
        FrameWait{[](void* wait) {
            return static_cast<bool>(static_cast<Until*>(wait)->condition());
        }}.SuspendOn(waiter, this);
    }
    void await_resume() const {}
};

// Several started routines: until the last has ended.
Routine All(std::vector<RoutineHandle> handles);

// One started routine with its innermost step.
class RoutineState {
private:
    friend class RoutineScheduler;
    friend class RoutineHandle;
    friend class Routine;
    friend struct RoutinePromise;
    friend struct FrameWait;
    friend struct Settled;

    enum class Status : std::uint8_t { Running, Ended, Stopped };

    int references = 0;
    Status status = Status::Running;
    bool resuming = false;
    Routine::Coroutine outermost;
    Routine::Coroutine innermost;
    Component* owner = nullptr;
    FrameWait wait;
    void* waitObject = nullptr;
    bool waitsForRoutine = false;
    std::uint64_t waitsSince = 0;  // frame
    struct Waiter {
        RoutineHandle routine;
        bool alsoWhenStopped;
    };
    std::vector<Waiter> waiters;
};

struct RoutinePromise {
    using Coroutine = RoutineCoroutine;
    RoutinePromise() = default;
    // A routine that is an operation of a component (or takes one first) keeps its memory until it ends.
    template <class First, class... Rest>
    explicit RoutinePromise(First& first, Rest&...) {
        if constexpr (std::is_base_of_v<Referenced, First>)
            keepAlive = Ptr<Referenced>(const_cast<std::remove_const_t<First>*>(&first));
    }

    std::suspend_always initial_suspend() const noexcept { return {}; }
    struct Finish {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Coroutine coroutine) const noexcept;
        void await_resume() const noexcept {}
    };
    Finish final_suspend() const noexcept { return {}; }
    void unhandled_exception() noexcept;

    RoutineState* state = nullptr;
    Coroutine outer;
    Ptr<Referenced> keepAlive;
};

struct Routine::promise_type : RoutinePromise {
    using RoutinePromise::RoutinePromise;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    void return_void() const {}
};

// A routine that ends with a value: bool isThere = co_await player->GetItems(). One that broke gives T{}.
template <class T>
class Answer : public Routine {
public:
    struct promise_type : RoutinePromise {
        using RoutinePromise::RoutinePromise;
        Answer get_return_object() {
            return Answer(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        void return_value(T result) { value = std::move(result); }
        T value{};
    };
    T await_resume() {
        return std::move(
            std::coroutine_handle<promise_type>::from_address(coroutine.address()).promise().value);
    }

private:
    explicit Answer(Coroutine coroutine) : Routine(coroutine) {}
};

class RoutineScheduler {
public:
    static RoutineHandle Start(Routine routine, Component* owner);
    static void StopAllOf(Component* owner);
    static void RunFrame();
    static int RunningCount();

private:
    friend class RoutineHandle;
    static void Resume(RoutineState& state);
    static void Finish(RoutineState& state, RoutineState::Status status);
    static void Stop(RoutineState& state);
};

}  // namespace engine
