#pragma once
#include "engine/core/Component.h"
#include "engine/sound/SoundClip.h"

namespace engine {

// Plays one clip at a time. A sound that is not looped ends after its length; switching the component or its
// object off ends it at once.
class AudioSource : public Component {
public:
    SoundClipRef Clip;
    float Volume = 1;  // 0 to 1; heard from the next frame on
    bool IsLooped = false;

    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);  // of game time; what plays on this source ends now
    void Stop();
    bool IsPlaying() const;  // also while a delayed sound waits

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
    int channel = -1;                 // of the mixer; none when it can't be heard

    BOOST_DESCRIBE_CLASS(AudioSource, (Component), (Clip, Volume, IsLooped, Play, Stop), (), ())
};

}  // namespace engine
