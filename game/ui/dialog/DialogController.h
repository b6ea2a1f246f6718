#pragma once
#include "game/core/Singleton.h"

namespace game {

// The layers on which dialogs stand.
class DialogController : public Singleton<DialogController> {
public:
    BOOST_DESCRIBE_CLASS(DialogController, (Singleton<DialogController>), (), (), ())
};

}  // namespace game
