#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/Action.h"
#include "engine/core/TypeInfo.h"

namespace engine {

// The handlers that content binds by name: node, operation, and perhaps a fixed argument.
class BoundHandlers {
public:
    struct Bound {
        Ptr<Component> target;
        const HandlerInfo* handler = nullptr;
        Argument fixed;
    };
    std::vector<Bound> bound;

protected:
    void InvokeBound(std::span<const Argument> arguments) const;
};

template <class T>
Argument ToArgument(const T& value) {
    if constexpr (std::is_same_v<T, bool>)
        return value;
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
        return static_cast<double>(value);
    else if constexpr (std::is_convertible_v<T, std::string>)
        return std::string(value);
    else if constexpr (isPtr<T>)
        return Ptr<Referenced>(value);
    else if constexpr (std::is_same_v<T, glm::vec2>)
        return value;
    else
        return {};
}

// Something that happens to a component, such as a press: runs the handlers bound in its prefab, then those
// that code added, each only while the object it acts on lives.
template <class... Args>
class Event : public BoundHandlers {
public:
    void Add(Action<Args...> listener) { listeners.push_back(std::move(listener)); }
    void Clear() { listeners.clear(); }  // those of code; bound ones stay
    void RemoveOf(const Referenced* object) {
        std::erase_if(listeners, [object](const auto& listener) { return listener.ActsOn(object); });
    }
    bool IsEmpty() const { return listeners.empty() && bound.empty(); }

    void operator()(Args... args) const {
        if (!bound.empty()) {
            const Argument arguments[] = {ToArgument(std::decay_t<Args>(args))..., Argument()};
            InvokeBound({arguments, sizeof...(Args)});
        }
        auto running = listeners;  // a handler may add or clear
        for (const auto& listener : running) listener(args...);
    }

private:
    std::vector<Action<Args...>> listeners;
};

}  // namespace engine
