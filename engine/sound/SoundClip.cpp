#include "engine/sound/SoundClip.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <future>
#include <limits>
#include <mutex>
#include <shared_mutex>
#include <vector>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/ThreadPool.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

constexpr int channelCount = 32;
constexpr int stereo = 2;
using StereoSample = std::array<std::int16_t, stereo>;  // the mixer converts all clips to this format

bool hasDevice = false;
// Result of opening the device: an error message, or an empty string on success.
std::future<std::string> openingResult;

// When to open the device again after it was unplugged or the sound server has ended.
using Clock = std::chrono::steady_clock;
constexpr Clock::time_point never = Clock::time_point::max();
std::atomic<Clock::time_point> reopeningTime = never;

// Prevents a lost device from being reopened while clips are being decoded, which requires an open mixer.
std::shared_mutex mixerMutex;

// Called for each event, possibly on another thread.
int NoticeLostDevice(void*, SDL_Event* event) {
    const auto& device = event->adevice;
    const bool isRemoved = event->type == SDL_AUDIODEVICEREMOVED && !device.iscapture;
    const bool isUsed = device.which != 0;
    // Wait until SDL has updated its list of devices.
    if (isRemoved && isUsed) reopeningTime = Clock::now() + std::chrono::seconds(1);
    return 0;
}

// ALSA prints messages if it can't open a device. These are suppressed, because the failure is logged anyway.
void IgnoreMessage(const char*, int, const char*, int, const char*, ...) {}
void SilenceSoundLibrary() {
    using SetHandler = int (*)(decltype(&IgnoreMessage));
    if (auto setHandler = reinterpret_cast<SetHandler>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler")))
        setHandler(IgnoreMessage);
}

// Restores the full volume after the mixer has added up all sounds at half volume. Where the sum is too loud
// for the device, for example after a goal, lowers the volume for a moment instead of cutting off the peaks,
// which would crackle.
void RestoreVolume(void*, Uint8* stream, int byteCount) {
    constexpr float limit = std::numeric_limits<std::int16_t>::max();
    constexpr float decay = 0.9998f;  // per sample; after a peak, the volume recovers within about 0.1 s
    static float peak = limit;
    const auto count = static_cast<std::size_t>(byteCount) / sizeof(StereoSample);
    for (auto& [left, right] : std::span(reinterpret_cast<StereoSample*>(stream), count)) {
        const int level = 2 * std::max(std::abs(left), std::abs(right));
        peak = std::max({limit, peak * decay, static_cast<float>(level)});
        const float gain = 2 * limit / peak;
        left = static_cast<std::int16_t>(left * gain);
        right = static_cast<std::int16_t>(right * gain);
    }
}

bool OpenMixer() {
    constexpr int sampleRate = 44100, bufferSize = 1024;
    // Clips are decoded for this format, and must also fit the next device if this one is lost.
    constexpr int noFormatChanges = 0;
    SilenceSoundLibrary();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudioDevice(sampleRate, AUDIO_S16SYS, stereo, bufferSize, nullptr, noFormatChanges) != 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(channelCount);
    Mix_MasterVolume(MIX_MAX_VOLUME / 2);
    Mix_SetPostMix(RestoreVolume, nullptr);
    SDL_DelEventWatch(NoticeLostDevice, nullptr);
    SDL_AddEventWatch(NoticeLostDevice, nullptr);
    return true;
}

bool OpenMixer(const char* driver) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    const bool isOpen = OpenMixer();
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    return isOpen;
}

bool IsMixerOpen() { return Mix_QuerySpec(nullptr, nullptr, nullptr) > 0; }

// Waits until SoundDevice::Open has finished on its thread.
void AwaitDevice() {
    if (!openingResult.valid()) return;
    const std::string error = openingResult.get();
    hasDevice = error.empty();
    if (!hasDevice) LogWarning(error);
}

void CloseMixer() {
    if (!IsMixerOpen()) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// Opens a dummy device if there is no real one, because SDL_mixer can only decode files while a device is
// open.
bool EnsureMixer() {
    AwaitDevice();
    return IsMixerOpen() || OpenMixer("dummy");
}

// Opens a lost device again, or tries again after a few seconds. Until then, a dummy device plays the sounds.
// Other drivers aren't tried, because they could keep a restarting sound server from using the device.
void ReopenLostDevice() {
    static std::string lostDriver;  // remembered while a dummy device replaces the lost one
    if (Clock::now() < reopeningTime.load()) return;
    // SDL crashes if it connects to a PulseAudio server without outputs. Until there is one, the lost device
    // plays the sounds silently.
    constexpr int playback = 0;
    if (SDL_GetNumAudioDevices(playback) == 0) return;
    const std::unique_lock lock(mixerMutex, std::try_to_lock);
    if (!lock) return;

    if (lostDriver.empty()) lostDriver = SDL_GetCurrentAudioDriver();
    CloseMixer();
    reopeningTime = never;
    if (OpenMixer(lostDriver.c_str())) {
        lostDriver.clear();
        return;
    }
    EnsureMixer();
    reopeningTime = Clock::now() + std::chrono::seconds(5);
}

constexpr int closesStream = 1;  // for functions that close the stream when they have read it
SDL_RWops* OpenStream(std::span<const std::uint8_t> bytes) {
    return SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
}

// Returns the sample at a fractional position, interpolated between its two neighbours.
StereoSample SampleAt(std::span<const StereoSample> samples, double position) {
    position = std::min(position, static_cast<double>(samples.size() - 1));
    const std::size_t before = std::min(static_cast<std::size_t>(position), samples.size() - 2);
    const double fraction = position - static_cast<double>(before);
    StereoSample interpolated;
    for (int side = 0; side < stereo; ++side)
        interpolated[side] =
            static_cast<std::int16_t>(std::lerp(samples[before][side], samples[before + 1][side], fraction));
    return interpolated;
}

// Returns a copy that plays `speed` times as fast, or null if the sound is too short.
Mix_Chunk* Resample(const Mix_Chunk& original, double speed) {
    const std::span originalSamples(reinterpret_cast<const StereoSample*>(original.abuf),
                                    original.alen / sizeof(StereoSample));
    const auto newCount = static_cast<std::size_t>(static_cast<double>(originalSamples.size()) / speed);
    if (originalSamples.size() < 2 || newCount == 0) return nullptr;

    const std::size_t byteCount = newCount * sizeof(StereoSample);
    auto* newSamples = static_cast<StereoSample*>(SDL_malloc(byteCount));
    for (std::size_t i = 0; i < newCount; ++i)
        newSamples[i] = SampleAt(originalSamples, static_cast<double>(i) * speed);

    auto* chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(newSamples), static_cast<Uint32>(byteCount));
    chunk->allocated = 1;  // the mixer frees the samples together with the chunk
    return chunk;
}

}  // namespace

void SoundDevice::Open() {
    if (IsOpen()) return;
    CloseMixer();
    openingResult = RunOnThreadPool([]() -> std::string {
        if (OpenMixer()) return "";
        return std::string("there is no audio device: ") + SDL_GetError();
    });
}

bool SoundDevice::IsOpening() {
    return openingResult.valid() &&
           openingResult.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

void SoundDevice::Close() {
    AwaitDevice();
    hasDevice = false;
    CloseMixer();
}

bool SoundDevice::IsOpen() {
    AwaitDevice();
    return hasDevice;
}

void SoundDevice::SetAudible(bool isAudible) {
    constexpr int allChannels = -1;
    if (IsOpening() || !IsOpen()) return;
    ReopenLostDevice();
    if (isAudible)
        Mix_Resume(allChannels);
    else
        Mix_Pause(allChannels);
}

// The samples of a clip. While they are being decoded on another thread, `bytes` contains the sound file.
struct SoundClip::Samples {
    std::vector<std::uint8_t> bytes;
    Mix_Chunk* chunk = nullptr;
    std::future<Mix_Chunk*> decoding;

    explicit Samples(std::span<const std::uint8_t> from) : bytes(from.begin(), from.end()) {
        decoding = std::async(std::launch::async, [this] {
            const std::shared_lock lock(mixerMutex);
            return Mix_LoadWAV_RW(OpenStream(bytes), closesStream);
        });
    }
    explicit Samples(Mix_Chunk* chunk) : chunk(chunk) {}
    ~Samples() {
        if (decoding.valid()) chunk = decoding.get();
        if (chunk) Mix_FreeChunk(chunk);
    }
};

SoundClip::~SoundClip() = default;

SoundClipRef SoundClip::Load(std::string_view path) {
    auto bytes = Resources::Bytes(path, {".ogg", ".wav"});
    return bytes ? Decode(*bytes, std::string(path.substr(path.find_last_of('/') + 1))) : nullptr;
}

SoundClipRef SoundClip::Decode(std::span<const std::uint8_t> bytes, std::string name) {
    if (!EnsureMixer()) return nullptr;
    // Opening the file as music checks it and measures its length, but doesn't decode the samples.
    std::unique_ptr<Mix_Music, decltype(&Mix_FreeMusic)> music(
        Mix_LoadMUS_RW(OpenStream(bytes), closesStream), Mix_FreeMusic);
    if (!music) {
        LogError(name + ": expected a sound: " + SDL_GetError());
        return nullptr;
    }
    SoundClipRef clip(new SoundClip);
    clip->name = std::move(name);
    clip->length = std::max(0.0, Mix_MusicDuration(music.get()));
    if (hasDevice) clip->samples = std::make_unique<Samples>(bytes);
    return clip;
}

SoundClipRef SoundClip::AtSpeed(const SoundClipRef& clip, double speed) {
    const Mix_Chunk* original = clip ? clip->Chunk() : nullptr;
    Mix_Chunk* chunk = original ? Resample(*original, speed) : nullptr;
    if (!chunk) return clip;

    SoundClipRef copy(new SoundClip);
    copy->name = clip->name;
    copy->length = clip->length / speed;
    copy->samples = std::make_unique<Samples>(chunk);
    return copy;
}

// Takes over the decoded samples as soon as they are available. If the sound can't be decoded, the clip stays
// silent.
void SoundClip::FinishDecoding() {
    if (!samples || !samples->decoding.valid()) return;
    const bool isDone = samples->decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    if (!isDone) return;
    samples->chunk = samples->decoding.get();
    samples->bytes = {};
    if (!samples->chunk) samples = nullptr;
}

bool SoundClip::IsDecoding() {
    FinishDecoding();
    return samples && !samples->chunk;
}

Mix_Chunk* SoundClip::Chunk() {
    FinishDecoding();
    return samples ? samples->chunk : nullptr;
}

void FieldTraits<SoundClipRef>::Read(const ContentNode& from, SoundClipRef& field, ReferenceResolver&) {
    if (from.Is(ContentNode::Kind::Null)) {
        field = nullptr;
        return;
    }
    field = SoundClip::Load(from.Text());
    if (!field) from.FailExpecting("the path of a sound instead of \"" + from.text + "\"");
}

}  // namespace engine
