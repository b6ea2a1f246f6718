#include "game/core/SoundController.h"

#include <utility>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/Debug.h"

namespace game {

void SoundController::Play(int id, engine::SoundClipRef audioClip, float delay, bool isLoop) {
    PlayId = id;
    Delay = delay;
    IsActiveLoop = isLoop;
    isEndPending = !isLoop;
    isFading = false;

    if (!audioClip) Debug::LogError(" m_AudioSource NULL ");
    AudioSource->Clip = std::move(audioClip);
    AudioSource->IsLooped = isLoop;
    AudioSource->PlayDelayed(delay);
}

void SoundController::PlayOneShot(int id, engine::SoundClipRef audioClip, float delay,
                                  engine::Action<> cbPlayEnd) {
    constexpr bool isLoop = false;
    PlayEndCallback = std::move(cbPlayEnd);
    Play(id, std::move(audioClip), delay, isLoop);
}

void SoundController::PlayLoop(int id, engine::SoundClipRef audioClip, float delay) {
    constexpr bool isLoop = true;
    PlayEndCallback = nullptr;
    Play(id, std::move(audioClip), delay, isLoop);
}

void SoundController::OnFrame() {
    if (isFading)
        StepFade();
    else if (isEndPending && !AudioSource->IsPlaying())
        StopAndCallBack();
}

void SoundController::FadeOut(float time, engine::Action<> cbPlayEnd) {
    PlayEndCallback = std::move(cbPlayEnd);
    isFading = true;
    fadeTime = time;
    fadeElapsed = 0;
    volumeBeforeFade = AudioSource->Volume;
    StepFade();
}

// Advances the fade by the nominal frame duration instead of the game time, so fades also work while the game
// is paused or slowed down.
void SoundController::StepFade() {
    if (fadeElapsed >= fadeTime) {
        StopAndCallBack();
        return;
    }
    AudioSource->Volume = (1 - fadeElapsed / fadeTime) * volumeBeforeFade;
    fadeElapsed += static_cast<float>(engine::Time::frameLength);
}

void SoundController::StopAndCallBack() {
    auto callback = std::exchange(PlayEndCallback, nullptr);
    Stop();
    callback();
}

void SoundController::Stop() {
    AudioSource->Stop();
    AudioSource->Clip = nullptr;
    IsActiveLoop = false;
    isFading = false;
    // Makes OnFrame call PlayEndCallback in the next frame, as if the sound had reached its end.
    isEndPending = static_cast<bool>(PlayEndCallback);
}

REGISTER_COMPONENT(SoundController)

}  // namespace game
