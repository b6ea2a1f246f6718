#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Gradient.h"

namespace game {

// References to nodes in the frame of a dialog: the panel, the mask behind it, and the animation.
class DialogBaseHelper : public engine::Component {
public:
    // If set, the dialog stays invisible for a few frames until its layout has settled.
    engine::Ptr<engine::SceneObject> LayoutRect;
    engine::Ptr<engine::CanvasGroup> WholeCanvasGroup;
    // The canvas group of the panel, which is the visible rectangle of the dialog.
    engine::Ptr<engine::CanvasGroup> PanelCanvasGroup;
    engine::Ptr<engine::SceneObject> MaskRaycast;  // blocks touches behind the dialog
    engine::Ptr<engine::SceneObject> MaskImage;    // dims everything behind the dialog
    engine::Ptr<engine::Gradient> BackGroundColor;
    engine::Ptr<engine::ClipPlayer> Animation;

    BOOST_DESCRIBE_CLASS(DialogBaseHelper, (engine::Component),
                         (LayoutRect, WholeCanvasGroup, PanelCanvasGroup, MaskRaycast, MaskImage,
                          BackGroundColor, Animation),
                         (), ())
};

}  // namespace game
