#pragma once

namespace game {

// Base of services that are plain objects: made on first use, alive until the program ends.
template <class T>
class SingletonSimple {
public:
    static T& Instance() {
        static T instance;
        return instance;
    }
};

}  // namespace game
