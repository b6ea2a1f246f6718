#pragma once
#include "engine/core/Ptr.h"

namespace game {

// Sets a bool member of the owner to true, and resets it to false on destruction. In a coroutine, this also
// works if the coroutine is stopped before it ends.
template <class Owner>
class FlagScope {
public:
    FlagScope(engine::Ptr<Owner> owner, bool Owner::*flag) : owner(std::move(owner)), flag(flag) {
        this->owner.Raw()->*flag = true;
    }
    FlagScope(const FlagScope&) = delete;
    FlagScope& operator=(const FlagScope&) = delete;
    ~FlagScope() { owner.Raw()->*flag = false; }  // Raw also works if the owner has been destroyed meanwhile

private:
    engine::Ptr<Owner> owner;
    bool Owner::*flag;
};

}  // namespace game
