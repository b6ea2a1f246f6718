#pragma once
#include "game/core/Singleton.h"

namespace game {

// Purchases through the platform's store.
class PurchaserManager : public Singleton<PurchaserManager> {
public:
    BOOST_DESCRIBE_CLASS(PurchaserManager, (Singleton<PurchaserManager>), (), (), ())
};

}  // namespace game
