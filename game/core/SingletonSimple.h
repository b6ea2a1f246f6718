#pragma once

namespace game {

// Base class of singletons that aren't components. The instance is created on first use and exists until the
// program exits.
template <class T>
class SingletonSimple {
public:
    static T& Instance() {
        static T instance;
        return instance;
    }
};

}  // namespace game
