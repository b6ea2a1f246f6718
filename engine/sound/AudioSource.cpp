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
constexpr int fadeOutTime = 150;  // in milliseconds; stopping a sound abruptly would cause a click

// The sound on a mixer channel, and the source that plays it (null while it fades out). After the sound has
// ended, the mixer may reuse the channel.
struct Playing {
    const AudioSource* source;
    SoundClipRef clip;
};
std::unordered_map<int, Playing> channels;
}  // namespace

bool AudioSource::HasChannel() const {
    if (channel < 0 || !SoundDevice::IsOpen()) return false;
    auto found = channels.find(channel);
    return found != channels.end() && found->second.source == this;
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
    if (chunk) std::erase_if(channels, [](const auto& entry) { return !Mix_Playing(entry.first); });
    channel = chunk ? Mix_PlayChannel(-1, chunk, IsLooped ? -1 : 0) : -1;
    if (channel < 0) return;
    channels[channel] = {this, playing};
    ApplyVolume();
}

void AudioSource::Stop() {
    if (HasChannel()) {
        // Channels with a volume of 0 can't be faded out.
        if (!Mix_FadeOutChannel(channel, fadeOutTime)) Mix_HaltChannel(channel);
        channels[channel].source = nullptr;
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
