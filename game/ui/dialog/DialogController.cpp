/*
 * Attaches a dialog to its parent object when it opens, and releases unused resources after it has
 * ended.
 */
#include "game/ui/dialog/DialogController.h"

#include "engine/core/Register.h"
#include "engine/resources/Resources.h"
#include "game/assets/AssetBundleManager.h"
#include "game/ui/dialog/Dialog.h"

namespace game {
namespace {

engine::Routine ReleaseUnused() {
    // Dialog::Process removes its dialog right after calling CleanUp. After this wait, the dialog
    // no longer holds its resources.
    co_await engine::NextFrame();
    engine::Resources::ReleaseUnused();
    if (AssetBundleManager::IsExists()) AssetBundleManager::Instance()->ReleaseUnused();
}

}  // namespace

void DialogController::Regist(Dialog& dialog) {
    dialog.ChangeLayerSystemDialog();
    dialog.Object()->SetParent(dialog.System ? SystemDialogParent : CommonDialogParent);
}

void DialogController::CleanUp() { StartRoutine(ReleaseUnused()); }

REGISTER_COMPONENT(DialogController)

}  // namespace game
