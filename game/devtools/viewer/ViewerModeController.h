#pragma once
#include <string>
#include <vector>

#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "game/devtools/viewer/MVModelAnimationController.h"

namespace game {

struct FootballerLook;

// The panel beside a single figure: tells where it comes from, offers cameras and motions by their names,
// plays and holds the motion, and goes to any moment of it.
class ViewerModeController : public engine::Component {
public:
    void UpdateCameraSelectionPanel(const std::vector<std::string>& names, engine::Action<int> choose);
    void UpdateAnimationSelectionPanel(const std::vector<std::string>& names);
    void SetFootBallerInfos(const FootballerLook& look);
    void Init();  // there is no figure to tell of

    void SetAnimation(const std::string& name);
    void ShowAnimation();  // the chosen one from its start, by a figure that just came
    void ToggleAnimation();
    void ScratchAnimation();  // to the slider's place, while it is held
    void SkipAnimation();     // to the place that was typed
    void Play(bool isPlaying);

private:
    void ShowFrame(float share);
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
