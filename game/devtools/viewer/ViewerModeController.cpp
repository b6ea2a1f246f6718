/*
 * Connects the viewer's buttons, slider and text field to the animation controller.
 * CurrentAnimationName and isPlaying are the shared state: choosing an animation stores its name
 * and hands it to the controller, and toggling playback also shows or hides the seeking controls.
 * Positions reach the slider and the text field through DisplayPosition, which keeps the two
 * equal. A name has to be stored by UpdateAnimationSelectionPanel or SetAnimation before
 * StartAnimation or a seek can use it.
 */
#include "game/devtools/viewer/ViewerModeController.h"

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/ui/Button.h"
#include "game/core/Format.h"
#include "game/core/ParseNumber.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/models/FootballerAssets.h"
#include "game/models/SimpleFootballerModelController.h"

namespace game {

void ViewerModeController::UpdateCameraSelectionPanel(const std::vector<std::string>& names,
                                                      engine::Action<int> onChosen) {
    MakeButtons(CameraButtons, names, onChosen);
}

void ViewerModeController::UpdateAnimationSelectionPanel(const std::vector<std::string>& names) {
    // The handler keeps its own copy of the names, because clicks come after the caller's list may
    // be gone.
    MakeButtons(AnimationButtons, names, {this, [this, names](int index) { SetAnimation(names[index]); }});
    // Stores the name without starting it; StartAnimation does that. The list must not be empty.
    CurrentAnimationName = names[0];
}

void ViewerModeController::MakeButtons(const engine::Ptr<engine::SceneObject>& container,
                                       const std::vector<std::string>& names,
                                       const engine::Action<int>& onChosen) {
    for (int i = 0; i < static_cast<int>(names.size()); ++i) {
        auto button = engine::Instantiate("UI/Debug/Prefabs/MVSelectionItemButton", container);
        button->name = names[i];
        button->GetInChildren<engine::Text>(true)->SetText(names[i]);
        // The index is captured by value, so each button reports its own position in the list.
        button->Get<engine::Button>()->OnClick.Add([onChosen, i] { onChosen(i); });
    }
}

void ViewerModeController::SetFootBallerInfos(const FootballerAppearance& look) {
    const auto card = FootballerDatabase::Get(look.footballerID);
    const auto paths = FootballerAssets::PathsOf(look);
    constexpr bool isLongName = true;
    std::string text = "FileName :" + std::to_string(look.footballerID) + "\n" +
                       FootballerDatabaseExtension::GetVisibleName(card, isLongName) + "\n" +
                       Format(SimpleFootballerModelController::ResourceBodyObjectPathFormat,
                              static_cast<int>(look.bodyType));
    for (const std::string& path : paths) text += "\n" + path;

    FootBallerInfo->SetText(text);
    FootBallerInfo->Object()->Parent()->SetActive(true);
}

void ViewerModeController::Init() { FootBallerInfo->Object()->Parent()->SetActive(false); }

void ViewerModeController::SetAnimation(const std::string& name) {
    CurrentAnimationName = name;
    StartAnimation();
}

void ViewerModeController::StartAnimation() {
    AnimationController->SetAnimation(CurrentAnimationName);
    // Applies the current state again after the change of animation, so that choosing one while
    // paused does not resume playback.
    AnimationController->ToggleAnimation(isPlaying);
    DisplayPosition(0);
}

void ViewerModeController::ToggleAnimation() { SetPlaying(!isPlaying); }

// Plays or pauses the animation. While it is paused, the controls for seeking are visible.
void ViewerModeController::SetPlaying(bool shouldPlay) {
    isPlaying = shouldPlay;
    AnimationController->ToggleAnimation(isPlaying);

    PlayText->SetText(isPlaying ? "Stop" : "Play");
    FrameSlider->Object()->SetActive(!isPlaying);
    FrameField->Object()->SetActive(!isPlaying);
    // Shows where playback stands, so that seeking starts from the point of the pause.
    DisplayPosition(AnimationController->NormalizedTime());
}

void ViewerModeController::ScratchAnimation() {
    if (isPlaying) return;
    AnimationController->SkipAnimation(CurrentAnimationName, FrameSlider->Value);
    DisplayPosition(FrameSlider->Value);
}

void ViewerModeController::SkipAnimation() {
    const auto enteredPosition = ParseNumber<float>(FrameField->GetValue());
    // ScratchAnimation takes its position from the slider, so the entered value has to be put
    // there first. Text that is not a number falls back to the slider's position, which also
    // replaces the invalid entry.
    DisplayPosition(enteredPosition.value_or(FrameSlider->Value));
    ScratchAnimation();
}

// Displays a position in the animation, from 0 (start) to 1 (end), on the slider and in the text field.
void ViewerModeController::DisplayPosition(float normalizedTime) {
    FrameSlider->SetSilently(normalizedTime);
    constexpr std::size_t length = 5;  // one digit, the decimal point and three decimal places
    // Reads the value back from the slider, so both controls show the same position. For 0.25,
    // to_string gives "0.250000", which is cut to "0.250".
    FrameField->SetValue(std::to_string(FrameSlider->Value).substr(0, length));
}

REGISTER_COMPONENT(ViewerModeController)

}  // namespace game
