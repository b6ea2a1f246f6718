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
    void UpdateCameraSelectionPanel(const std::vector<std::string>& names, engine::Action<int> choose);
    void UpdateAnimationSelectionPanel(const std::vector<std::string>& names);
    void SetFootBallerInfos(const FootballerAppearance& look);
    void Init();  // hides the information panel until a footballer is loaded

    void SetAnimation(const std::string& name);
    void ShowAnimation();  // starts the selected animation
    void ToggleAnimation();
    void ScratchAnimation();  // seeks to the slider's position while the animation is paused
    void SkipAnimation();     // seeks to the position entered in the text field, from 0 (start) to 1 (end)
    void Play(bool shouldPlay);

private:
    void ShowFrame(float normalizedTime);
    void MakeButtons(const engine::Ptr<engine::SceneObject>& container, const std::vector<std::string>& names,
                     const engine::Action<int>& choose);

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
