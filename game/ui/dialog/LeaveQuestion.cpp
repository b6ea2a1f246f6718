#include "game/ui/dialog/LeaveQuestion.h"

#include "game/ui/dialog/CommonDialog.h"

namespace game {

engine::Answer<LeaveQuestion::Answer> LeaveQuestion::Ask(LeaveQuestion question) {
    const bool wantsToSave = co_await CommonDialog::Ask(question.saveText);
    if (wantsToSave) {
        const bool isSaved = co_await question.save();
        co_return isSaved ? Answer::Saved : Answer::Stay;
    }
    const bool isDiscarded = co_await CommonDialog::Ask(question.discardText);
    co_return isDiscarded ? Answer::Discarded : Answer::Stay;
}

}  // namespace game
