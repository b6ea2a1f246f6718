#pragma once
#include "engine/core/Ptr.h"

namespace game {

// Marks that a flow is under way, from its start to its end, also when the flow is stopped.
template <class Owner>
class FlagHold {
public:
    FlagHold(engine::Ptr<Owner> owner, bool Owner::*flag) : owner(std::move(owner)), flag(flag) {
        this->owner.Raw()->*flag = true;
    }
    FlagHold(const FlagHold&) = delete;
    FlagHold& operator=(const FlagHold&) = delete;
    ~FlagHold() { owner.Raw()->*flag = false; }

private:
    engine::Ptr<Owner> owner;
    bool Owner::*flag;
};

}  // namespace game
