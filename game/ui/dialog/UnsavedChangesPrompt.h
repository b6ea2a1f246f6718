#pragma once
#include <functional>
#include <string>

#include "engine/core/Routine.h"

namespace game {

// Asks the player what to do with unsaved changes before leaving a screen: first whether to save them and, if
// not, whether to discard them. Returns Stay if the player wants neither or if saving fails.
struct UnsavedChangesPrompt {
    enum class Answer { Stay, Saved, Discarded };

    std::string saveText, discardText;
    std::function<engine::Task<bool>()> save;

    static engine::Task<Answer> Ask(UnsavedChangesPrompt prompt);
};

}  // namespace game
