#pragma once
#include "engine/core/Component.h"
#include "engine/sound/SoundClip.h"

namespace engine {

// Plays one sound clip at a time. Disabling the component or its object stops the sound. If there is no audio
// device, playback is simulated and takes as long as the clip.
class AudioSource : public Component {
public:
    SoundClipRef Clip;
    float Volume = 1;   // 0 to 1; applied in the next frame
    float Ducking = 1;  // another factor, which lowers the volume for a moment while a louder sound plays
    bool IsLooped = false;

    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);  // delay in game time; the current sound stops immediately
    void Stop();
    bool IsPlaying() const;  // also true during the delay of PlayDelayed

    void OnFrame() override;
    void OnDisabled() override { Stop(); }

private:
    enum class State { Silent, Waiting, Playing };

    void StartClip();
    void ApplyVolume();
    bool HasChannel() const;  // true while the mixer plays the clip, and then until another sound starts

    State state = State::Silent;
    SoundClipRef currentClip;
    double startTime = 0, endTime = 0;  // start and end of the playback, in game time
    int channel = -1;                   // mixer channel; -1: none, for example without an audio device

    BOOST_DESCRIBE_CLASS(AudioSource, (Component), (Clip, Volume, IsLooped, Play, Stop), (), ())
};

}  // namespace engine
