/*
 * Starts like the sample screen, but with its own title, and forwards the mail button to the
 * contact request.
 */
#include "game/devtools/ReportDebugDialog.h"

#include "engine/core/Register.h"
#include "game/settings/pages/SupportDesk.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

engine::Routine ReportDebugDialog::OnStart() {
    // Awaited first, so that a title set during the base start-up can't replace the one below.
    co_await SampleSceneController::OnStart();
    CommonHeaderController::Instance()->ChangeSceneName("PLUGIN TEST");
}

void ReportDebugDialog::mailbutton() { OpenContactRequest(); }

REGISTER_COMPONENT(ReportDebugDialog)

}  // namespace game
