#pragma once
#include "game/core/Singleton.h"

namespace game {

// The player's social account.
class FacebookManager : public Singleton<FacebookManager> {
public:
    BOOST_DESCRIBE_CLASS(FacebookManager, (Singleton<FacebookManager>), (), (), ())
};

}  // namespace game
