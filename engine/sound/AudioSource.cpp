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
    std::uint64_t startFrame;
};
std::unordered_map<int, ChannelSound> channelSounds;  // by mixer channel

// Returns true if another AudioSource has started to play the clip in this frame.
bool HasJustStarted(const SoundClipRef& clip) {
    return std::any_of(channelSounds.begin(), channelSounds.end(), [&](const auto& entry) {
        const ChannelSound& sound = entry.second;
        return sound.source && sound.clip == clip && sound.startFrame == Time::Frame();
    });
}
}  // namespace

bool AudioSource::HasChannel() const {
    if (channel < 0 || !SoundDevice::IsOpen()) return false;
    auto sound = channelSounds.find(channel);
    return sound != channelSounds.end() && sound->second.source == this;
}

void AudioSource::PlayDelayed(float seconds) {
    Stop();
    if (!Clip) return;
    currentClip = Clip;
    startTime = Time::Now() + seconds;
    state = State::Waiting;
    OnFrame();  // starts the clip immediately if it is decoded and has no delay
}

void AudioSource::OnFrame() {
    if (state == State::Waiting) {
        const bool isDue = Time::Now() >= startTime;
        if (isDue && !currentClip->IsDecoding()) StartClip();
    } else if (state == State::Playing) {
        ApplyVolume();
        // A loop only ends if the device was lost and has been opened again.
        if (IsLooped && !IsPlaying()) StartClip();
    }
}

void AudioSource::StartClip() {
    state = State::Playing;
    endTime = IsLooped ? std::numeric_limits<double>::infinity() : Time::Now() + currentClip->Length();
    channel = -1;
    Mix_Chunk* chunk = SoundDevice::IsOpen() ? currentClip->Chunk() : nullptr;
    if (!chunk) return;

    // Release the clips of sounds that have ended.
    std::erase_if(channelSounds, [](const auto& sound) { return !Mix_Playing(sound.first); });

    // Two copies of a sound that start together would be heard as one sound that is twice as loud.
    if (!IsLooped && HasJustStarted(currentClip)) return;

    constexpr int anyChannel = -1, endless = -1;
    const int repetitions = IsLooped ? endless : 0;
    channel = Mix_PlayChannel(anyChannel, chunk, repetitions);
    if (channel < 0) return;
    channelSounds[channel] = {this, currentClip, Time::Frame()};
    ApplyVolume();
}

void AudioSource::Stop() {
    if (HasChannel()) {
        // The mixer can't fade out a channel with a volume of 0. Such a channel is stopped immediately.
        const int fadingChannels = Mix_FadeOutChannel(channel, fadeOutTime);
        if (fadingChannels == 0) Mix_HaltChannel(channel);
        channelSounds[channel].source = nullptr;
    }
    channel = -1;
    state = State::Silent;
    currentClip = nullptr;
}

bool AudioSource::IsPlaying() const {
    if (state == State::Silent) return false;
    if (state == State::Waiting) return true;
    if (HasChannel()) return Mix_Playing(channel);
    const bool isSimulated = channel < 0;
    return isSimulated && Time::Now() < endTime;
}

void AudioSource::ApplyVolume() {
    const float level = std::clamp(Volume, 0.0f, 1.0f) * Ducking;
    if (HasChannel()) Mix_Volume(channel, int(level * MIX_MAX_VOLUME + 0.5f));
}

}  // namespace engine
