#include "engine/sound/AudioSource.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <limits>
#include <unordered_map>

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace engine {

REGISTER_COMPONENT(AudioSource)

namespace {
// Which source a channel of the mixer plays for: the mixer gives it to another one once the sound has ended.
std::unordered_map<int, const AudioSource*> owners;
}  // namespace

bool AudioSource::HasChannel() const {
    if (channel < 0 || !SoundDevice::IsOpen()) return false;
    auto owner = owners.find(channel);
    return owner != owners.end() && owner->second == this;
}

void AudioSource::PlayDelayed(float seconds) {
    Stop();
    if (!Clip) return;
    playing = Clip;
    beginsAt = Time::Now() + seconds;
    state = State::Waiting;
    OnFrame();
}

void AudioSource::OnFrame() {
    if (state == State::Playing) ApplyVolume();
    if (state != State::Waiting || Time::Now() < beginsAt) return;
    bool isDecoding = playing->samples && !playing->Chunk() && playing->samples;
    if (!isDecoding) Begin();
}

void AudioSource::Begin() {
    state = State::Playing;
    endsAt = IsLooped ? std::numeric_limits<double>::infinity() : Time::Now() + playing->Length();
    Mix_Chunk* chunk = SoundDevice::IsOpen() ? playing->Chunk() : nullptr;
    channel = chunk ? Mix_PlayChannel(-1, chunk, IsLooped ? -1 : 0) : -1;
    if (channel < 0) return;
    owners[channel] = this;
    ApplyVolume();
}

void AudioSource::Stop() {
    if (HasChannel()) {
        Mix_HaltChannel(channel);
        owners.erase(channel);
    }
    channel = -1;
    state = State::Silent;
    playing = nullptr;
}

bool AudioSource::IsPlaying() const {
    if (state != State::Playing) return state == State::Waiting;
    return HasChannel() ? Mix_Playing(channel) : channel < 0 && Time::Now() < endsAt;
}

void AudioSource::ApplyVolume() {
    if (HasChannel()) Mix_Volume(channel, int(std::clamp(Volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f));
}

}  // namespace engine
