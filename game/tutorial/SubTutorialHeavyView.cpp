/*
 * Plays the pages in the order of their text IDs, waiting for a tap after each, and ends once the
 * whole view has faded out.
 */
#include "game/tutorial/SubTutorialHeavyView.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"

namespace game {

engine::Routine SubTutorialHeavyView::StartTutorial(TutorialID tutorialID,
                                                    std::vector<TutorialTextMaster> tutorialTexts,
                                                    TutorialMaskController::Anchors anchors) {
    std::ranges::stable_sort(tutorialTexts, {}, &TutorialTextMaster::Id);
    SubTutorialController->SetTutorialAnchors(std::move(anchors));
    for (int page = 0; page < static_cast<int>(tutorialTexts.size()); ++page) {
        // A skipped page keeps its number, because `page` selects the text, the highlighted
        // control and the layout alike.
        if (!SubTutorialController->IsTargetVisible(page)) continue;
        const std::string& textKey = tutorialTexts[static_cast<std::size_t>(page)].TextKey;
        co_await SubTutorialController->Setup(tutorialID, page, TextOf(textKey));

        // Reset this after Setup, so a tap during the dialog's fade-out doesn't skip the new page.
        isTapped = false;
        co_await engine::Until([this] { return isTapped; });
    }
    // Fade out everything, not only the dialog.
    Animation->Play("SubTutorialHevyFadeOut");
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
}

REGISTER_COMPONENT(SubTutorialHeavyView)

}  // namespace game
