#pragma once
#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

// Reference-counted pointers to scene objects and components, for the main thread only. An object can be
// destroyed while there are still references to it. These references then compare equal to null, but the
// fields of the object remain readable: for example, a dialog's answer is read after the dialog has closed.
namespace engine {

class RefCounted {
public:
    bool IsDestroyed() const { return destroyed; }

    // Number of scene objects and components in memory, including destroyed ones that are still referenced.
    static int CountInMemory() { return countInMemory; }

protected:
    RefCounted() { ++countInMemory; }
    virtual ~RefCounted() { --countInMemory; }
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;
    void MarkDestroyed() { destroyed = true; }

private:
    template <class>
    friend class Ptr;

    int referenceCount = 0;
    bool destroyed = false;
    static inline int countInMemory = 0;
};

// Thrown when an empty reference is dereferenced. This ends the current hook, handler or routine and logs the
// error; the game continues.
struct EmptyReferenceError : std::runtime_error {
    // The error message contains the type of the reference, such as "[T = engine::Text]". `function` is
    // __PRETTY_FUNCTION__, which ends with this type.
    explicit EmptyReferenceError(std::string_view function)
        : std::runtime_error("an empty reference was dereferenced" +
                             std::string(function.substr(function.rfind(" [")))) {}
};

template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* target) : target(target) { Retain(); }
    Ptr(const Ptr& other) : target(other.target) { Retain(); }
    Ptr(Ptr&& other) noexcept : target(std::exchange(other.target, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ptr<U>& other) : target(other.Raw()) { Retain(); }
    ~Ptr() { Release(); }

    Ptr& operator=(Ptr other) noexcept {
        std::swap(target, other.target);
        return *this;
    }

    explicit operator bool() const { return target && !target->IsDestroyed(); }
    T* operator->() const {
        if (!target) throw EmptyReferenceError(__PRETTY_FUNCTION__);
        return target;
    }
    T& operator*() const { return *operator->(); }

    // Returns the target even if it has been destroyed, or null if the reference is empty.
    T* Raw() const { return target; }

    // Returns a reference of type U to the same target, or null if the target has another type.
    template <class U>
    Ptr<U> As() const {
        return Ptr<U>(dynamic_cast<U*>(target));
    }

    // References are equal if they have the same target. A reference to a destroyed target is equal to null.
    friend bool operator==(const Ptr& a, const Ptr& b) { return a.TargetIfAlive() == b.TargetIfAlive(); }
    friend bool operator==(const Ptr& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ptr& a, const T* b) { return a.TargetIfAlive() == b; }

private:
    T* TargetIfAlive() const { return *this ? target : nullptr; }
    void Retain() {
        if (target) ++static_cast<RefCounted*>(target)->referenceCount;
    }
    void Release() {
        if (target && --static_cast<RefCounted*>(target)->referenceCount == 0)
            delete static_cast<RefCounted*>(target);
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
