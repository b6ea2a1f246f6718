#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

struct Mix_Chunk;

namespace engine {

class ContentNode;
class PrefabReader;
template <class T>
struct FieldTraits;

// The sound output of the machine. Until it is opened, and where there is none, sounds are silent and last as
// long as they would.
class SoundDevice {
public:
    static void Open();  // on another thread: whoever needs the device before that has ended waits for it
    static bool IsOpening();
    static void Close();
    static bool IsOpen();
    static void SetHeard(bool isHeard);  // all sounds wait meanwhile; to be told each frame, as one may begin
};

// A piece of music or an effect. It is decoded on a thread of its own, for the device only.
class SoundClip {
public:
    // A built-in resource (.ogg, .wav), or the bytes of such a file; nothing when it is none.
    static std::shared_ptr<SoundClip> Load(std::string_view path);
    static std::shared_ptr<SoundClip> Decode(std::span<const std::uint8_t> bytes, std::string name);
    ~SoundClip();

    // The same, so much faster and higher; itself while it isn't decoded, or nobody hears it.
    static std::shared_ptr<SoundClip> AtSpeed(const std::shared_ptr<SoundClip>& clip, double speed);

    const std::string& Name() const { return name; }
    double Length() const { return length; }  // seconds

private:
    friend class AudioSource;
    struct Samples;
    SoundClip() = default;

    Mix_Chunk* Chunk();  // null until it is decoded

    std::string name;
    double length = 0;
    std::unique_ptr<Samples> samples;
};

using SoundClipRef = std::shared_ptr<SoundClip>;

template <>
struct FieldTraits<SoundClipRef> {
    static void Read(const ContentNode& from, SoundClipRef& field, PrefabReader& reader);
    static void Release(SoundClipRef& field) { field = nullptr; }
};

}  // namespace engine
