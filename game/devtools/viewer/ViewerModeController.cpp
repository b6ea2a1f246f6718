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
                                                      engine::Action<int> choose) {
    MakeButtons(CameraButtons, names, choose);
}

void ViewerModeController::UpdateAnimationSelectionPanel(const std::vector<std::string>& names) {
    MakeButtons(AnimationButtons, names, {this, [this, names](int index) { SetAnimation(names[index]); }});
    CurrentAnimationName = names[0];
}

void ViewerModeController::MakeButtons(const engine::Ptr<engine::SceneObject>& container,
                                       const std::vector<std::string>& names,
                                       const engine::Action<int>& choose) {
    for (int i = 0; i < static_cast<int>(names.size()); ++i) {
        auto button = engine::Instantiate("UI/Debug/Prefabs/MVSelectionItemButton", container);
        button->name = names[i];
        button->GetInChildren<engine::Text>(true)->SetText(names[i]);
        button->Get<engine::Button>()->OnClick.Add([choose, i] { choose(i); });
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
    ShowAnimation();
}

void ViewerModeController::ShowAnimation() {
    AnimationController->SetAnimation(CurrentAnimationName);
    AnimationController->ToggleAnimation(isPlaying);
    ShowFrame(0);
}

void ViewerModeController::ToggleAnimation() { Play(!isPlaying); }

void ViewerModeController::Play(bool shouldPlay) {
    isPlaying = shouldPlay;
    AnimationController->ToggleAnimation(isPlaying);

    PlayText->SetText(isPlaying ? "Stop" : "Play");
    FrameSlider->Object()->SetActive(!isPlaying);
    FrameField->Object()->SetActive(!isPlaying);
    ShowFrame(AnimationController->NormalizedTime());
}

void ViewerModeController::ScratchAnimation() {
    if (isPlaying) return;
    AnimationController->SkipAnimation(CurrentAnimationName, FrameSlider->Value);
    ShowFrame(FrameSlider->Value);
}

void ViewerModeController::SkipAnimation() {
    ShowFrame(ParseNumber<float>(FrameField->GetValue()).value_or(FrameSlider->Value));
    ScratchAnimation();
}

void ViewerModeController::ShowFrame(float normalizedTime) {
    FrameSlider->SetSilently(normalizedTime);
    constexpr std::size_t length = 5;  // one digit, the decimal point and three decimal places
    FrameField->SetValue(std::to_string(FrameSlider->Value).substr(0, length));
}

REGISTER_COMPONENT(ViewerModeController)

}  // namespace game
