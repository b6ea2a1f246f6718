#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

struct Mix_Chunk;

namespace engine {

class ContentNode;
class ReferenceResolver;
template <class T>
struct FieldTraits;

// The audio output device. While it isn't open, playback is simulated: sounds are silent but take as long as
// usual.
class SoundDevice {
public:
    static void Open();  // opens the device on another thread; functions that need the device wait for it
    static bool IsOpening();
    static void Close();
    static bool IsOpen();
    // Pauses all sounds if `isAudible` is false, otherwise resumes them. Must be called every frame, because
    // it doesn't affect sounds that start later. Also opens the device again if it was lost.
    static void SetAudible(bool isAudible);
};

// Music or a sound effect. It is decoded on another thread, and only if there is an audio device.
class SoundClip {
public:
    // Load reads an .ogg or .wav file from the client's resources. Decode reads one from memory. Both return
    // null if the file is missing or invalid.
    static std::shared_ptr<SoundClip> Load(std::string_view path);
    static std::shared_ptr<SoundClip> Decode(std::span<const std::uint8_t> bytes, std::string name);
    ~SoundClip();

    // Returns a copy of the clip that plays `speed` times as fast, which also changes its pitch. Returns the
    // original clip if it isn't decoded yet or there is no audio device.
    static std::shared_ptr<SoundClip> AtSpeed(const std::shared_ptr<SoundClip>& clip, double speed);

    const std::string& Name() const { return name; }
    double Length() const { return length; }  // in seconds

private:
    friend class AudioSource;
    struct Samples;
    SoundClip() = default;

    bool IsDecoding();
    Mix_Chunk* Chunk();  // null until the clip is decoded, or if there is no audio device
    void FinishDecoding();

    std::string name;
    double length = 0;
    std::unique_ptr<Samples> samples;
};

using SoundClipRef = std::shared_ptr<SoundClip>;

template <>
struct FieldTraits<SoundClipRef> {
    static void Read(const ContentNode& from, SoundClipRef& field, ReferenceResolver& resolver);
    static void Release(SoundClipRef& field) { field = nullptr; }
};

}  // namespace engine
