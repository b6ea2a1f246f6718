#include "game/ui/screens/FadeScreen.h"

#include <algorithm>
#include <utility>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// The iris closes by shrinking from scale Start to End. When it reaches scale Wait, it grows slightly to
// Expansion and pauses for WaitFrame frames. Its speed is ScaleTime divided by the requested fade time.
constexpr float WhisperFadeOutScaleStart = 4, WhisperFadeOutScaleEnd = 0.01f, WhisperFadeOutScaleWait = 1,
                WhisperFadeOutScaleExpansion = 1.1f, WhisperFadeOutScaleTime = 3.5f;
constexpr int WhisperFadeOutWaitFrame = 8;

}  // namespace

void FadeScreen::OnCreated() {
    MaskRaycastEnable(false);
    MaskPanel->SetActive(false);
    MaskObject->SetActive(false);
    ScreenPanel->SetEnabled(false);
}

void FadeScreen::Begin(Fade fade) {
    const float brightness = fade.isWhite ? 1 : 0;
    color = engine::Color(brightness, brightness, brightness, fade.startAlpha);
    Paint(fade.startAlpha);
    state = fade.state;
    ScreenAlphaToSec = fade.rate;
    FinishCallBack = std::move(fade.onFinish);
}

// Displays the final state of a fade without an animation.
void FadeScreen::SkipFade(float finalAlpha, const engine::Action<>& onFinish, bool isWhite) {
    Begin({.startAlpha = finalAlpha, .isWhite = isWhite});
    onFinish();
}

// Covers the screen with a black or white panel.
void FadeScreen::FadeOut(float time, engine::Action<> onFinishCallback, bool isWhite,
                         bool isLoadingTemplateOn) {
    if (isLoadingTemplateOn) FadeCanvas->SetSortingOrder(BackLayout);
    MaskPanel->SetActive(true);
    MaskObject->SetActive(false);
    ScreenPanel->SetEnabled(true);
    if (time <= 0) return SkipFade(1, onFinishCallback, isWhite);
    Begin({.state = ScreenState::FADE_OUT,
           .startAlpha = 0,
           .rate = 1 / time,
           .isWhite = isWhite,
           .onFinish = std::move(onFinishCallback)});
}

// Reveals the screen by fading out the panel.
void FadeScreen::FadeIn(float time, engine::Action<> onFinishCallback, bool isWhite,
                        bool isLoadingTemplateOn) {
    if (isLoadingTemplateOn || FadeCanvas->GetSortingOrder() == BackLayout) {
        FadeCanvas->SetSortingOrder(ForwardLayout);
        // The panel now covers the busy icon, which would reappear while the panel fades out.
        Loading::Instance()->IconGroup->SetAlpha(0);
    }
    MaskPanel->SetActive(time > 0);
    MaskObject->SetActive(false);
    if (time <= 0) return SkipFade(0, onFinishCallback, isWhite);
    Begin({.state = ScreenState::FADE_IN,
           .startAlpha = 1,
           .rate = -1 / time,
           .isWhite = isWhite,
           .onFinish = std::move(onFinishCallback)});
}

void FadeScreen::FadeRelease() {
    MaskPanel->SetActive(false);
    MaskObject->SetActive(false);
    MaskRaycastEnable(false);
    busy.reset();
    Begin({.startAlpha = 0});
    ScreenPanel->SetEnabled(false);
}

void FadeScreen::Finish() {
    state = ScreenState::NONE;
    const engine::Action<> onFinish = std::exchange(FinishCallBack, nullptr);
    onFinish();  // may start the next fade
}

// Advances the current fade. Fades from or to a plain colour call their callback one frame after their end,
// so the final colour is displayed first.
void FadeScreen::OnFrame() {
    if (state == ScreenState::FADE_IN && color.a <= 0) {
        ScreenPanel->SetEnabled(false);
        Finish();
    } else if (state == ScreenState::FADE_OUT && color.a >= 1) {
        Finish();
    } else if (state == ScreenState::FADE_IN || state == ScreenState::FADE_OUT) {
        Paint(color.a + ScreenAlphaToSec * engine::Time::Delta());
    } else if (state == ScreenState::FADE_OUT_OF_WHISPER) {
        StepWhisperOut();
    } else if (state == ScreenState::FADE_IN_OF_WHISPER) {
        StepWhisperIn();
    }
}

// Covers the screen by closing the iris.
void FadeScreen::FadeOutOfWhisper(float time, engine::Action<> onFinishCallback) {
    MaskPanel->SetActive(true);
    MaskObject->SetActive(time > 0);
    ScreenPanel->SetEnabled(time <= 0);
    if (time <= 0) return SkipFade(1, onFinishCallback);
    SetIrisScale(WhisperFadeOutScaleStart);
    Begin({.state = ScreenState::FADE_OUT_OF_WHISPER,
           .startAlpha = 1,
           .rate = -WhisperFadeOutScaleTime / time,
           .onFinish = std::move(onFinishCallback)});
    IsWhisperWait = false;
    WhisperWaitFrame = WhisperFadeOutWaitFrame;
}

// Closes the iris a little further. ScreenAlphaToSec is the change of its scale per second.
void FadeScreen::StepWhisperOut() {
    // The iris pauses once on its way.
    if (!IsWhisperWait && IrisScale() <= WhisperFadeOutScaleWait) {
        SetIrisScale(WhisperFadeOutScaleExpansion);
        IsWhisperWait = true;
    }
    if (IsWhisperWait && WhisperWaitFrame >= 1) {
        --WhisperWaitFrame;
        return;
    }

    SetIrisScale(IrisScale() + ScreenAlphaToSec * engine::Time::Delta());
    if (IrisScale() > WhisperFadeOutScaleEnd) return;

    // Replace the closed iris with a black screen.
    ScreenPanel->SetEnabled(true);
    MaskObject->SetActive(false);
    busy.emplace();
    Finish();
}

// Reveals the screen by opening the iris.
void FadeScreen::FadeInOfWhisper(float time, engine::Action<> onFinishCallback) {
    MaskPanel->SetActive(time > 0);
    MaskObject->SetActive(time > 0);
    ScreenPanel->SetEnabled(false);
    busy.reset();
    if (time <= 0) return SkipFade(0, onFinishCallback);
    SetIrisScale(WhisperFadeOutScaleEnd);
    Begin({.state = ScreenState::FADE_IN_OF_WHISPER,
           .startAlpha = 1,
           .rate = WhisperFadeOutScaleTime / time,
           .onFinish = std::move(onFinishCallback)});
}

// Opens the iris a little further.
void FadeScreen::StepWhisperIn() {
    SetIrisScale(IrisScale() + ScreenAlphaToSec * engine::Time::Delta());
    if (IrisScale() < WhisperFadeOutScaleStart) return;
    MaskPanel->SetActive(false);
    MaskObject->SetActive(false);
    Finish();
}

float FadeScreen::IrisScale() const { return MaskPanel->transform.LocalScale().x; }
void FadeScreen::SetIrisScale(float scale) {
    MaskPanel->transform.SetLocalScale({scale, scale, MaskPanel->transform.LocalScale().z});
}

void FadeScreen::MaskRaycastEnable(bool enable) { MaskRaycast->SetActive(enable); }

void FadeScreen::Paint(float alpha) {
    color.a = std::clamp(alpha, 0.f, 1.f);
    ScreenPanel->SetColor(color);
}

REGISTER_COMPONENT(FadeScreen)

}  // namespace game
