#include "game/ui/dialog/UnsavedChangesPrompt.h"

#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Task<UnsavedChangesPrompt::Answer> UnsavedChangesPrompt::Ask(UnsavedChangesPrompt prompt) {
    if (co_await CommonDialog::Ask(prompt.saveText)) {
        co_return co_await prompt.save() ? Answer::Saved : Answer::Stay;
    }
    co_return co_await CommonDialog::Ask(prompt.discardText) ? Answer::Discarded : Answer::Stay;
}

}  // namespace game
