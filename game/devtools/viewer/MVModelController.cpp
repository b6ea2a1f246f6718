/*
 * Loads footballers one after another, waiting for each before it starts the next. In the stress
 * test, the number of models already in the list determines the position, so further calls
 * continue the rows.
 */
#include "game/devtools/viewer/MVModelController.h"

#include "engine/core/Register.h"

namespace game {

engine::Routine MVModelController::LoadForModelViewer(ModelViewerMode mode, std::vector<int> heads,
                                                      FootballerAppearance look) {
    for (int head : heads) {
        look.footballerID = head;
        Placement placement{.rotation = {0, 180, 0}, .animation = "idle"};
        if (mode == ModelViewerMode::StressTestMode)
            placement.position = GetGeneratedModelPosForModelViewer(ModelControllerList().size());

        // If loading yields no model, the animation controller keeps its previous animator.
        const Model model = co_await Load(look, placement);
        if (model) AnimationController->AnimatorList = {model->SelfAnimator()};
    }
}

REGISTER_COMPONENT(MVModelController)

}  // namespace game
