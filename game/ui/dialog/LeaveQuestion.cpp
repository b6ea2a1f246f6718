/*
 * Each dialog is awaited before the next, so the discard question comes up only after saving is
 * declined, never after a failed save.
 */
#include "game/ui/dialog/LeaveQuestion.h"

#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Answer<LeaveQuestion::Answer> LeaveQuestion::Ask(LeaveQuestion question) {
    if (co_await CommonDialog::Ask(question.saveText)) {
        co_return co_await question.save() ? Answer::Saved : Answer::Stay;
    }
    co_return co_await CommonDialog::Ask(question.discardText) ? Answer::Discarded : Answer::Stay;
}

}  // namespace game
