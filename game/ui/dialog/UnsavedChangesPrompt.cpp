/*
 * Runs the dialogs one after the other and turns their yes or no into an Answer; a failed save
 * ends in Stay without the discard question being asked.
 */
#include "game/ui/dialog/UnsavedChangesPrompt.h"

#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Task<UnsavedChangesPrompt::Answer> UnsavedChangesPrompt::Ask(UnsavedChangesPrompt prompt) {
    const bool wantsToSave = co_await CommonDialog::Ask(prompt.saveText);
    if (wantsToSave) {
        const bool isSaved = co_await prompt.save();
        co_return isSaved ? Answer::Saved : Answer::Stay;
    }
    const bool wantsToDiscard = co_await CommonDialog::Ask(prompt.discardText);
    co_return wantsToDiscard ? Answer::Discarded : Answer::Stay;
}

}  // namespace game
