#pragma once
#include "engine/core/Action.h"
#include "engine/sound/AudioSource.h"

namespace game {

// One of the sound manager's channels: plays a sound once or looped, and fades it out. A new sound replaces
// the old one with its fade and its callback.
class SoundController : public engine::Component {
public:
    void PlayOneShot(int id, engine::SoundClipRef audioClip, float delay, engine::Action<> cbPlayEnd);
    void PlayLoop(int id, engine::SoundClipRef audioClip, float delay);
    void FadeOut(float time, engine::Action<> cbPlayEnd);  // then stops and calls back
    void Stop();
    void SetVolume(float volume) { AudioSource->Volume = volume; }

    engine::Ptr<engine::AudioSource> AudioSource;
    int PlayId = -1;
    float Delay = 0;
    bool IsActiveLoop = false;  // music or a looped effect holds the channel

    void OnCreated() override { AudioSource = Get<engine::AudioSource>(); }
    void OnFrame() override;

private:
    void Play(int id, engine::SoundClipRef audioClip, float delay, bool isLoop);
    void StepFade();
    void End();

    engine::Action<> PlayEndCallback;
    bool awaitsEnd = false;
    bool isFading = false;
    float fadeTime = 0, fadeElapsed = 0, fadeVolume = 0;

    BOOST_DESCRIBE_CLASS(SoundController, (engine::Component), (), (), ())
};

}  // namespace game
