#pragma once
#include "engine/core/Action.h"
#include "engine/sound/AudioSource.h"

namespace game {

// A channel of the SoundManager. Plays one sound at a time, once or in a loop, and can fade it out. Playing a
// new sound replaces the current one and cancels its fade and its callback.
class SoundController : public engine::Component {
public:
    void PlayOneShot(int id, engine::SoundClipRef audioClip, float delay, engine::Action<> cbPlayEnd);
    void PlayLoop(int id, engine::SoundClipRef audioClip, float delay);
    // Fades the sound out within `time` seconds, then stops it and calls cbPlayEnd.
    void FadeOut(float time, engine::Action<> cbPlayEnd);
    void Stop();
    void SetVolume(float volume) { AudioSource->Volume = volume; }

    engine::Ptr<engine::AudioSource> AudioSource;
    int PlayId = -1;  // index of this channel in the SoundManager; -1 until it is used
    float Delay = 0;
    bool IsActiveLoop = false;  // true while the channel plays music or a loop and must not be reused

    void OnCreated() override { AudioSource = Get<engine::AudioSource>(); }
    void OnFrame() override;

private:
    void Play(int id, engine::SoundClipRef audioClip, float delay, bool isLoop);
    void StepFade();
    void StopAndCallBack();

    engine::Action<> PlayEndCallback;
    bool isEndPending = false;  // true if PlayEndCallback must be called when the sound has ended
    bool isFading = false;
    float fadeTime = 0, fadeElapsed = 0, volumeBeforeFade = 0;

    BOOST_DESCRIBE_CLASS(SoundController, (engine::Component), (), (), ())
};

}  // namespace game
