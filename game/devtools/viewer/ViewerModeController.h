#pragma once
#include <string>
#include <vector>

#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "game/devtools/viewer/MVModelAnimationController.h"

namespace game {

struct FootballerAppearance;

// The control panel of the model viewer's viewer mode. Displays the footballer's name and asset paths,
// selects the camera and the animation, and plays, pauses and seeks the animation.
class ViewerModeController : public engine::Component {
public:
    // Create the buttons that select a camera or an animation. `onChosen` is called with the camera's index.
    void UpdateCameraSelectionPanel(const std::vector<std::string>& names, engine::Action<int> onChosen);
    void UpdateAnimationSelectionPanel(const std::vector<std::string>& names);
    void SetFootBallerInfos(const FootballerAppearance& look);  // displays the name and the asset paths
    void Init();  // hides the information panel until a footballer is loaded

    void SetAnimation(const std::string& name);
    void StartAnimation();  // while playback is paused, only displays the first frame
    void ToggleAnimation();
    void ScratchAnimation();  // seeks to the slider's position while the animation is paused
    void SkipAnimation();     // seeks to the position entered in the text field, from 0 (start) to 1 (end)
    void SetPlaying(bool shouldPlay);

private:
    void DisplayPosition(float normalizedTime);
    void MakeButtons(const engine::Ptr<engine::SceneObject>& container, const std::vector<std::string>& names,
                     const engine::Action<int>& onChosen);

    engine::Ptr<MVModelAnimationController> AnimationController;
    engine::Ptr<engine::Text> FootBallerInfo, PlayText;
    engine::Ptr<engine::SceneObject> CameraButtons, AnimationButtons;
    engine::Ptr<engine::Slider> FrameSlider;
    engine::Ptr<engine::TextInput> FrameField;

    std::string CurrentAnimationName;
    bool isPlaying = true;

    BOOST_DESCRIBE_CLASS(ViewerModeController, (engine::Component),
                         (ToggleAnimation, ScratchAnimation, SkipAnimation), (),
                         (AnimationController, FootBallerInfo, PlayText, CameraButtons, AnimationButtons,
                          FrameSlider, FrameField))
};

}  // namespace game
