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
constexpr int fadeOutTime = 150;  // in milliseconds; stopping a sound abruptly would cause an audible click

// The sound most recently played on a mixer channel. `source` is the AudioSource that plays it, or null if
// the sound has been stopped and is fading out.
struct ChannelSound {
    const AudioSource* source;
    SoundClipRef clip;
};
std::unordered_map<int, ChannelSound> channels;
}  // namespace

bool AudioSource::HasChannel() const {
    if (channel < 0 || !SoundDevice::IsOpen()) return false;
    auto found = channels.find(channel);
    return found != channels.end() && found->second.source == this;
}

void AudioSource::PlayDelayed(float seconds) {
    Stop();
    if (!Clip) return;
    currentClip = Clip;
    startTime = Time::Now() + seconds;
    state = State::Waiting;
    OnFrame();
}

void AudioSource::OnFrame() {
    if (state == State::Playing) ApplyVolume();
    if (state != State::Waiting || Time::Now() < startTime) return;
    // Chunk() resets `samples` if decoding has failed, so `samples` must be checked again after the call.
    bool isDecoding = currentClip->samples && !currentClip->Chunk() && currentClip->samples;
    if (!isDecoding) Begin();
}

void AudioSource::Begin() {
    state = State::Playing;
    endTime = IsLooped ? std::numeric_limits<double>::infinity() : Time::Now() + currentClip->Length();
    Mix_Chunk* chunk = SoundDevice::IsOpen() ? currentClip->Chunk() : nullptr;
    if (chunk) std::erase_if(channels, [](const auto& entry) { return !Mix_Playing(entry.first); });
    channel = chunk ? Mix_PlayChannel(-1, chunk, IsLooped ? -1 : 0) : -1;
    if (channel < 0) return;
    channels[channel] = {this, currentClip};
    ApplyVolume();
}

void AudioSource::Stop() {
    if (HasChannel()) {
        // The mixer can't fade out a channel with a volume of 0. Such a channel is stopped immediately.
        if (!Mix_FadeOutChannel(channel, fadeOutTime)) Mix_HaltChannel(channel);
        channels[channel].source = nullptr;
    }
    channel = -1;
    state = State::Silent;
    currentClip = nullptr;
}

bool AudioSource::IsPlaying() const {
    if (state != State::Playing) return state == State::Waiting;
    return HasChannel() ? Mix_Playing(channel) : channel < 0 && Time::Now() < endTime;
}

void AudioSource::ApplyVolume() {
    if (HasChannel()) Mix_Volume(channel, int(std::clamp(Volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f));
}

}  // namespace engine
