#pragma once
#include "game/core/Singleton.h"

namespace game {

// Purchases through the platform's store.
class PurchaserManager : public Singleton<PurchaserManager> {
public:
    engine::Routine RestoreIfneeded() { co_return; }  // brings home what was paid for, but not received

    BOOST_DESCRIBE_CLASS(PurchaserManager, (Singleton<PurchaserManager>), (), (), ())
};

}  // namespace game
