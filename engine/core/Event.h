#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/Action.h"
#include "engine/core/TypeInfo.h"

namespace engine {

// Event handlers that are bound by name in content files. Each binding consists of a component, one of its
// member functions and an optional fixed argument, which replaces the event's arguments.
class BoundHandlers {
public:
    struct Binding {
        Ptr<Component> target;
        const OperationInfo* operation = nullptr;
        Argument fixedArgument;
    };
    std::vector<Binding> bindings;

protected:
    void InvokeBound(std::span<const Argument> arguments) const;
};

// Converts an argument of an event for the bound handlers. Returns an empty argument if they don't support
// its type.
template <class T>
Argument ToArgument(const T& value) {
    if constexpr (std::is_same_v<T, bool>)
        return value;
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
        return static_cast<double>(value);
    else if constexpr (std::is_convertible_v<T, std::string>)
        return std::string(value);
    else if constexpr (isPtr<T>)
        return Ptr<RefCounted>(value);
    else if constexpr (std::is_same_v<T, glm::vec2>)
        return value;
    else
        return {};
}

// An event raised by a component, such as a click. It calls the handlers bound in the prefab first, then
// those added by code. Handlers whose target has been destroyed are skipped.
template <class... Args>
class Event : public BoundHandlers {
public:
    void Add(Action<Args...> handler) { addedHandlers.push_back(std::move(handler)); }
    void Clear() { addedHandlers.clear(); }  // removes all handlers except those bound in the prefab
    void RemoveHandlersOf(const RefCounted* object) {
        std::erase_if(addedHandlers, [object](const auto& handler) { return handler.ActsOn(object); });
    }
    bool IsEmpty() const { return addedHandlers.empty() && bindings.empty(); }

    void operator()(Args... args) const {
        if (!bindings.empty()) {
            // The last, unused element is needed because arrays can't be empty.
            const Argument arguments[] = {ToArgument(std::decay_t<Args>(args))..., Argument()};
            InvokeBound({arguments, sizeof...(Args)});
        }
        auto copy = addedHandlers;  // needed because a handler may add or remove handlers
        for (const auto& handler : copy) handler(args...);
    }

private:
    std::vector<Action<Args...>> addedHandlers;
};

}  // namespace engine
