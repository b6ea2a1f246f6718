#pragma once
#include "engine/core/Component.h"
#include "engine/sound/SoundClip.h"

namespace engine {

// Plays one clip at a time. Disabling the component or its object stops the sound immediately. Silent sounds
// also end after the length of their clip.
class AudioSource : public Component {
public:
    SoundClipRef Clip;
    float Volume = 1;  // 0 to 1; applied in the next frame
    bool IsLooped = false;

    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);  // in game time; stops the current sound immediately
    void Stop();
    bool IsPlaying() const;  // also true during the delay of PlayDelayed

    void OnFrame() override;
    void OnDisabled() override { Stop(); }

private:
    enum class State { Silent, Waiting, Playing };

    void Begin();
    void ApplyVolume();
    bool HasChannel() const;

    State state = State::Silent;
    SoundClipRef playing;
    double beginsAt = 0, endsAt = 0;  // game time
    int channel = -1;                 // mixer channel; -1 if the sound is silent

    BOOST_DESCRIBE_CLASS(AudioSource, (Component), (Clip, Volume, IsLooped, Play, Stop), (), ())
};

}  // namespace engine
