#pragma once
#include "engine/core/Ptr.h"

namespace game {

// Sets a flag of the owner during its lifetime. If it is a local variable of a coroutine, the flag is also
// cleared when the coroutine is stopped.
template <class Owner>
class FlagScope {
public:
    FlagScope(engine::Ptr<Owner> owner, bool Owner::*flag) : owner(std::move(owner)), flag(flag) {
        this->owner.Raw()->*flag = true;
    }
    FlagScope(const FlagScope&) = delete;
    FlagScope& operator=(const FlagScope&) = delete;
    ~FlagScope() { owner.Raw()->*flag = false; }

private:
    engine::Ptr<Owner> owner;
    bool Owner::*flag;
};

}  // namespace game
