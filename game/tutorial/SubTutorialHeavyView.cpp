#include "game/tutorial/SubTutorialHeavyView.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"
#include "game/core/TextManager.h"

namespace game {

engine::Routine SubTutorialHeavyView::StartTutorial(TutorialID tutorialID,
                                                    std::vector<TutorialTextMaster> tutorialTexts,
                                                    TutorialMaskController::Anchors anchors) {
    std::ranges::stable_sort(tutorialTexts, {}, &TutorialTextMaster::Id);
    SubTutorialController->SetTutorialAnchors(std::move(anchors));
    for (int page = 0; page < static_cast<int>(tutorialTexts.size()); ++page) {
        if (!SubTutorialController->IsTargetVisible(page)) continue;
        const std::string& textKey = tutorialTexts[static_cast<std::size_t>(page)].TextKey;
        co_await SubTutorialController->Setup(tutorialID, page, TextOf(textKey));

        turnDelay.Begin();
        isTapped = false;
        co_await engine::Until([this] { return isTapped; });
    }
    // Fade out everything, not only the dialog.
    Animation->Play("SubTutorialHevyFadeOut");
    co_await engine::Until([this] { return !Animation->IsPlaying(); });
}

void SubTutorialHeavyView::OnTapNextPageButton() {
    if (isTapped || !turnDelay.IsOver()) return;
    isTapped = true;

    tappedControl = nullptr;
    const glm::vec2 pointer = engine::Input::PointerPosition();
    if (!SubTutorialController->IsHighlighted(pointer)) return;
    auto isBehindTutorial = [](const auto& object) {
        return !object->template GetInParents<SubTutorialHeavyView>();
    };
    const auto objects = engine::PointerSystem::ObjectsAt(pointer);
    const auto control = std::ranges::find_if(objects, isBehindTutorial);
    if (control != objects.end()) tappedControl = *control;
}

REGISTER_COMPONENT(SubTutorialHeavyView)

}  // namespace game
