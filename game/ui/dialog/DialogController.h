#pragma once
#include "game/core/Singleton.h"

namespace game {

class Dialog;

// Adds dialogs to one of two parent objects: one for normal dialogs, and one for system dialogs, which appear
// in front of everything else. Survives scene changes.
class DialogController : public Singleton<DialogController> {
public:
    engine::Ptr<engine::SceneObject> CommonDialogParent, SystemDialogParent;

    void Regist(Dialog& dialog);  // adds the dialog to one of the parents, in front of its siblings
    void CleanUp();               // releases unused textures and other resources in the next frame

private:
    BOOST_DESCRIBE_CLASS(DialogController, (Singleton<DialogController>),
                         (CommonDialogParent, SystemDialogParent), (), ())
};

}  // namespace game
