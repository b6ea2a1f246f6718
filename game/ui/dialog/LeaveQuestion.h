#pragma once
#include <functional>
#include <string>

#include "engine/core/Routine.h"

namespace game {

// Asks before changes are left behind: whether to save them first and, when that is declined, whether to go
// without. A save that fails keeps the player where he is.
struct LeaveQuestion {
    enum class Answer { Stay, Saved, Discarded };

    std::string saveText, discardText;
    std::function<engine::Answer<bool>()> save;

    static engine::Answer<Answer> Ask(LeaveQuestion question);
};

}  // namespace game
