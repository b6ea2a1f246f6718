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
    ShowMasks(false, false);
    ScreenPanel->SetEnabled(false);
}

void FadeScreen::Begin(ScreenState newState, float alpha, float rate, engine::Action<> onFinishCallback,
                       bool isWhite) {
    float shade = isWhite ? 1.f : 0.f;
    color = engine::Color(shade, shade, shade, alpha);
    Paint(alpha);
    state = newState;
    ScreenAlphaToSec = rate;
    FinishCallBack = std::move(onFinishCallback);
}

void FadeScreen::FadeOut(float time, engine::Action<> onFinishCallback, bool isWhite,
                         bool isLoadingTemplateOn) {
    if (isLoadingTemplateOn) FadeCanvas->SetSortingOrder(BackLayout);
    ShowMasks(true, false);
    ScreenPanel->SetEnabled(true);
    if (time > 0) {
        Begin(ScreenState::FADE_OUT, 0, 1 / time, std::move(onFinishCallback), isWhite);
        return;
    }
    Begin(ScreenState::NONE, 1, 0, nullptr, isWhite);
    onFinishCallback();
}

void FadeScreen::FadeIn(float time, engine::Action<> onFinishCallback, bool isWhite,
                        bool isLoadingTemplateOn) {
    if (isLoadingTemplateOn || FadeCanvas->GetSortingOrder() == BackLayout)
        FadeCanvas->SetSortingOrder(ForwardLayout);
    ShowMasks(time > 0, false);
    if (time > 0) {
        Begin(ScreenState::FADE_IN, 1, -1 / time, std::move(onFinishCallback), isWhite);
        return;
    }
    Begin(ScreenState::NONE, 0, 0, nullptr, isWhite);
    onFinishCallback();
}

void FadeScreen::FadeRelease() {
    ShowMasks(false, false);
    MaskRaycastEnable(false);
    busy.reset();
    Begin(ScreenState::NONE, 0, 0, nullptr, false);
    ScreenPanel->SetEnabled(false);
}

void FadeScreen::Finish() {
    state = ScreenState::NONE;
    std::exchange(FinishCallBack, nullptr)();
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

void FadeScreen::FadeOutOfWhisper(float time, engine::Action<> onFinishCallback) {
    ShowMasks(true, time > 0);
    ScreenPanel->SetEnabled(time <= 0);
    if (time <= 0) {
        Begin(ScreenState::NONE, 1, 0, nullptr, false);
        onFinishCallback();
        return;
    }
    SetIrisScale(WhisperFadeOutScaleStart);
    Begin(ScreenState::FADE_OUT_OF_WHISPER, 1, -WhisperFadeOutScaleTime / time, std::move(onFinishCallback),
          false);
    IsWhisperWait = false;
    WhisperWaitFrame = WhisperFadeOutWaitFrame;
}

void FadeScreen::StepWhisperOut() {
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
    ScreenPanel->SetEnabled(true);
    MaskObject->SetActive(false);
    busy.emplace();
    Finish();
}

void FadeScreen::FadeInOfWhisper(float time, engine::Action<> onFinishCallback) {
    ShowMasks(time > 0, time > 0);
    ScreenPanel->SetEnabled(false);
    busy.reset();
    if (time <= 0) {
        Begin(ScreenState::NONE, 0, 0, nullptr, false);
        onFinishCallback();
        return;
    }
    SetIrisScale(WhisperFadeOutScaleEnd);
    Begin(ScreenState::FADE_IN_OF_WHISPER, 1, WhisperFadeOutScaleTime / time, std::move(onFinishCallback),
          false);
}

void FadeScreen::StepWhisperIn() {
    SetIrisScale(IrisScale() + ScreenAlphaToSec * engine::Time::Delta());
    if (IrisScale() < WhisperFadeOutScaleStart) return;
    ShowMasks(false, false);
    Finish();
}

float FadeScreen::IrisScale() const { return MaskPanel->transform.LocalScale().x; }
void FadeScreen::SetIrisScale(float scale) {
    MaskPanel->transform.SetLocalScale({scale, scale, MaskPanel->transform.LocalScale().z});
}

void FadeScreen::ShowMasks(bool panel, bool object) {
    MaskPanel->SetActive(panel);
    MaskObject->SetActive(object);
}

void FadeScreen::MaskRaycastEnable(bool enable) { MaskRaycast->SetActive(enable); }

void FadeScreen::Paint(float alpha) {
    color.a = std::clamp(alpha, 0.f, 1.f);
    ScreenPanel->SetColor(color);
}

REGISTER_COMPONENT(FadeScreen)

}  // namespace game
