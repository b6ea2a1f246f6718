#pragma once
#include <functional>
#include <utility>

#include "engine/core/Ptr.h"

namespace engine {

// A callback that is bound to a target object. Once the target has been destroyed, calling the action does
// nothing, so actions may outlive their targets. Without a target, the callback always runs.
template <class... Args>
class Action {
public:
    Action() = default;
    Action(std::nullptr_t) {}
    template <class F>
    requires(std::is_invocable_v<F, Args...> && !std::is_same_v<std::decay_t<F>, Action>) Action(F function)
        : function(std::move(function)) {}
    template <class T, class F>
    requires std::is_invocable_v<F, Args...> Action(Ptr<T> target, F function)
        : target(target), hasTarget(true), function(std::move(function)) {}
    template <class T, class F>
    requires(std::is_base_of_v<RefCounted, T>&& std::is_invocable_v<F, Args...>) Action(T* target, F function)
        : Action(Ptr<T>(target), std::move(function)) {}
    template <class T, class C>
    requires std::is_base_of_v<C, T> Action(T* target, void (C::*operation)(Args...))
        : Action(Ptr<T>(target),
                 [target, operation](Args... args) { (target->*operation)(std::forward<Args>(args)...); }) {}

    explicit operator bool() const { return function && (!hasTarget || target); }

    void operator()(Args... args) const {
        if (!*this) return;
        auto copy = function;  // needed because the callback may replace this action
        auto keepAlive = target;
        copy(std::forward<Args>(args)...);
    }

    bool HasLostTarget() const { return hasTarget && !target; }
    bool ActsOn(const RefCounted* object) const { return hasTarget && target.Raw() == object; }

private:
    Ptr<RefCounted> target;
    bool hasTarget = false;
    std::function<void(Args...)> function;
};

}  // namespace engine
