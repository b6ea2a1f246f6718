#pragma once
#include "game/core/Singleton.h"

namespace game {

// The icons of items and footballers.
class IconManager : public Singleton<IconManager> {
public:
    void Initialize() {}

    BOOST_DESCRIBE_CLASS(IconManager, (Singleton<IconManager>), (), (), ())
};

}  // namespace game
