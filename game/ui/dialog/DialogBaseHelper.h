#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Gradient.h"

namespace game {

// The parts of the frame that all dialogs share: panel, dimmed ground, clips.
class DialogBaseHelper : public engine::Component {
public:
    engine::Ptr<engine::SceneObject>
        LayoutRect;  // set where the content needs some frames to find its places
    engine::Ptr<engine::CanvasGroup> WholeCanvasGroup;
    engine::Ptr<engine::CanvasGroup> PanelCanvasGroup;  // on the panel, which gets the dialog's size
    engine::Ptr<engine::SceneObject> MaskRaycast;       // keeps touches from what lies behind
    engine::Ptr<engine::SceneObject> MaskImage;         // dims it
    engine::Ptr<engine::Gradient> BackGroundColor;
    engine::Ptr<engine::ClipPlayer> Animation;

    BOOST_DESCRIBE_CLASS(DialogBaseHelper, (engine::Component),
                         (LayoutRect, WholeCanvasGroup, PanelCanvasGroup, MaskRaycast, MaskImage,
                          BackGroundColor, Animation),
                         (), ())
};

}  // namespace game
