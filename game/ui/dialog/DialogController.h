#pragma once
#include "game/core/Singleton.h"

namespace game {

class Dialog;

// The two layers on which dialogs stand, in every scene: the usual one and one for the system, above all.
class DialogController : public Singleton<DialogController> {
public:
    engine::Ptr<engine::SceneObject> CommonDialogParent, SystemDialogParent;

    void Regist(Dialog& dialog);  // puts it on its layer, over those that are there
    void CleanUp();               // lets go of pictures that nobody shows any more, after the next frame

private:
    BOOST_DESCRIBE_CLASS(DialogController, (Singleton<DialogController>),
                         (CommonDialogParent, SystemDialogParent), (), ())
};

}  // namespace game
