#pragma once
#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// References to what lives in a scene. An object or component can be destroyed while others still hold it:
// from then on a Ptr reads as empty, yet the fields behind it can still be read (a dialog's answer is read
// after the dialog has gone). Main thread only.
namespace engine {

class Referenced {
public:
    bool IsDestroyed() const { return destroyed; }

    // How many referenced things are in memory, destroyed ones that somebody still holds included.
    static int Count() { return count; }

protected:
    Referenced() { ++count; }
    virtual ~Referenced() { --count; }
    Referenced(const Referenced&) = delete;
    Referenced& operator=(const Referenced&) = delete;
    void MarkDestroyed() { destroyed = true; }

private:
    template <class>
    friend class Ptr;

    int references = 0;
    bool destroyed = false;
    static inline int count = 0;
};

// Thrown when a reference to nothing is followed. What threw it (a hook, a handler, a routine) ends with a
// line in the log; the game goes on.
struct EmptyReference : std::runtime_error {
    explicit EmptyReference(std::string_view function)  // with the type: "… [T = engine::Text]"
        : std::runtime_error("an empty reference was followed" +
                             std::string(function.substr(function.rfind(" [")))) {}
};

template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* target) : target(target) { Hold(); }
    Ptr(const Ptr& other) : target(other.target) { Hold(); }
    Ptr(Ptr&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& other) : target(other.Raw()) {
        Hold();
    }
    ~Ptr() { Release(); }

    Ptr& operator=(Ptr other) noexcept {
        std::swap(target, other.target);
        return *this;
    }

    explicit operator bool() const { return target && !target->IsDestroyed(); }
    T* operator->() const {
        if (!target) throw EmptyReference(__PRETTY_FUNCTION__);
        return target;
    }
    T& operator*() const { return *operator->(); }

    // The thing itself, destroyed or not; null only when there never was one.
    T* Raw() const { return target; }

    template <class U>
    Ptr<U> As() const {
        return Ptr<U>(dynamic_cast<U*>(target));
    }

    // Two references are equal when they name the same thing; a destroyed one equals none.
    friend bool operator==(const Ptr& a, const Ptr& b) { return a.Alive() == b.Alive(); }
    friend bool operator==(const Ptr& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ptr& a, const T* b) { return a.Alive() == b; }

private:
    T* Alive() const { return *this ? target : nullptr; }
    void Hold() {
        if (target) ++static_cast<Referenced*>(target)->references;
    }
    void Release() {
        if (target && --static_cast<Referenced*>(target)->references == 0)
            delete static_cast<Referenced*>(target);
    }

    T* target = nullptr;
};

template <class T>
inline constexpr bool isPtr = false;
template <class T>
inline constexpr bool isPtr<Ptr<T>> = true;

}  // namespace engine

template <class T>
struct std::hash<engine::Ptr<T>> {
    std::size_t operator()(const engine::Ptr<T>& p) const { return std::hash<T*>()(p.Raw()); }
};
