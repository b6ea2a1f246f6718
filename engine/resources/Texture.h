#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

class ContentNode;
class PrefabReader;
template <class T>
struct FieldTraits;

// Decoded pixels: four bytes each (red, green, blue, alpha), the top row first.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    bool isMultiplied = false;  // the colours by their opacity, so that edges blend without a dark rim

    void Multiply();
    void Divide();                             // back again, for whoever wants them as they were
    void Shrink(int newWidth, int newHeight);  // each new pixel is the mean of what it covers

    // Packed, PNG or JPEG; nothing when the bytes are no such picture, or one too large for a device.
    static std::optional<Picture> Decode(std::span<const std::uint8_t> bytes);
    static std::optional<glm::ivec2> SizeOf(std::span<const std::uint8_t> bytes);  // without decoding it
    bool SavePng(const std::string& file) const;
};

// A picture that can be drawn, shared by all that show it. The renderer makes its copy on the card at the
// first drawing, keeps it in `onCard` and makes it anew when `version` has moved on.
class Texture {
public:
    struct Decoding;

    Texture(std::string name, Picture picture)
        : name(std::move(name)), width(picture.width), height(picture.height), picture(std::move(picture)) {}
    virtual ~Texture() = default;  // render textures derive from it

    // One whose pixels another thread decodes, from the bytes of a picture file; its size is known at once.
    // Nothing when they are none. With a share below 1 it holds so much fewer pixels in each direction; its
    // size, and with it the places of its sprites, stay those of the file.
    static std::shared_ptr<Texture> FromFile(std::string name, std::vector<std::uint8_t> bytes,
                                             float share = 1);
    void Decode(std::vector<std::uint8_t> bytes,
                float newShare);  // the same picture with more or fewer pixels
    float Share() const { return share; }
    bool IsDecoded() const;
    void Await();  // until `picture` is there; the renderer does so when it needs it

    void SetPicture(Picture changed) {
        width = changed.width, height = changed.height;
        picture = std::move(changed);
        ++version;
    }

    std::string name;
    int width, height;
    bool isCoverage = false;   // the picture has one byte a pixel: white of that opacity (text)
    bool isRepeating = false;  // beyond its edges: again, or its edge colour
    bool isPixelated = false;  // enlarged, its pixels stay sharp
    Picture picture;
    int version = 0;
    glm::ivec2 changedRows{0};  // from, to: if set, all that changed since the card got the picture
    std::shared_ptr<void> onCard;

private:
    std::shared_ptr<Decoding> decoding;
    float share = 1;
};

// A part of a texture that UI shows: one picture of an atlas, or a whole one. Never changed once made.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    glm::vec2 position, size;  // in pixels from the texture's top left corner
    glm::vec4 border{0};       // left, top, right, bottom: edges that keep their width when it is stretched
    float density = 1;         // pixels for one reference pixel

    static std::shared_ptr<const Sprite> Whole(std::shared_ptr<Texture> texture);
};

using TextureRef = std::shared_ptr<Texture>;
using SpriteRef = std::shared_ptr<const Sprite>;

// Content names both by path: "UI/Title/Logo", "Atlases/CommonUI/ButtonBlue".
template <>
struct FieldTraits<TextureRef> {
    static void Read(const ContentNode& from, TextureRef& field, PrefabReader& reader);
    static void Release(TextureRef& field) { field = nullptr; }
};
template <>
struct FieldTraits<SpriteRef> {
    static void Read(const ContentNode& from, SpriteRef& field, PrefabReader& reader);
    static void Release(SpriteRef& field) { field = nullptr; }
};

}  // namespace engine
