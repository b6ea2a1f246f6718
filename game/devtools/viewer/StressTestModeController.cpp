/*
 * Reads the stress test's inputs on request and refreshes the displayed total on every frame.
 */
#include "game/devtools/viewer/StressTestModeController.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"

namespace game {

std::size_t StressTestModeController::ModelGenerateNum() const {
    // The option's text itself is the number, so each option must begin with one; stoul throws
    // otherwise.
    return std::stoul(GenerateNum->Options[static_cast<std::size_t>(GenerateNum->Value)]);
}

void StressTestModeController::OnFrame() {
    DisplayNumText->SetText(Format("ModelNum:{0}", ModelController->ModelControllerList().size()));
}

REGISTER_COMPONENT(StressTestModeController)

}  // namespace game
