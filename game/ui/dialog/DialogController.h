#pragma once
#include "game/core/Singleton.h"

namespace game {

class Dialog;

// Adds dialogs to one of two parent objects: one for normal dialogs, and one for system dialogs, which appear
// in front of everything else. Survives scene changes.
class DialogController : public Singleton<DialogController> {
public:
    engine::Ptr<engine::SceneObject> CommonDialogParent, SystemDialogParent;

    // Adds the dialog to SystemDialogParent if it is a system dialog, or else to CommonDialogParent.
    void Regist(Dialog& dialog);
    void CleanUp();  // releases unused textures and other resources in the next frame

private:
    BOOST_DESCRIBE_CLASS(DialogController, (Singleton<DialogController>),
                         (CommonDialogParent, SystemDialogParent), (), ())
};

}  // namespace game
