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
class ReferenceResolver;
template <class T>
struct FieldTraits;

// Decoded pixels in RGBA format, with 8 bits per channel and the top row first.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    // True if colours are premultiplied by alpha, which prevents dark edges when the image is scaled.
    bool isPremultiplied = false;

    void Premultiply();
    void Unpremultiply();                      // divides the colours by alpha
    void Shrink(int newWidth, int newHeight);  // averages the old pixels that each new pixel covers

    // Decodes a PackedBitmap, PNG or JPEG file. Returns nothing if the data is invalid, too large or in
    // another format.
    static std::optional<Bitmap> Decode(std::span<const std::uint8_t> bytes);
    // Returns the size of an image file without decoding it.
    static std::optional<glm::ivec2> SizeOf(std::span<const std::uint8_t> bytes);
    bool SavePng(const std::string& file) const;
};

// An image for drawing, which several objects can share. The renderer uploads the image to the GPU when it is
// first drawn, and again whenever `version` has changed. The GPU copy is stored in `gpuResource`.
class Texture {
public:
    struct Decoding;

    Texture(std::string name, Bitmap bitmap)
        : name(std::move(name)), width(bitmap.width), height(bitmap.height), bitmap(std::move(bitmap)) {}
    virtual ~Texture() = default;

    // Creates a texture from the content of an image file. The size is available immediately, and the pixels
    // are decoded on another thread. Returns null if the file is invalid. A scale below 1 reduces the
    // resolution, but `width`, `height` and the positions of sprites still refer to the original size.
    static std::shared_ptr<Texture> FromFile(std::string name, std::vector<std::uint8_t> bytes,
                                             float scale = 1);
    // Decodes the image again at another scale. `bytes` is the content of the original image file.
    void Decode(std::vector<std::uint8_t> bytes, float newScale);
    float Scale() const { return scale; }
    bool IsDecoded() const;
    // Waits until the image is decoded, and stores it in `bitmap`. Called by the renderer when it needs the
    // pixels.
    void AwaitDecoding();

    std::string name;
    int width, height;
    bool isCoverage = false;   // has a single channel, the opacity of white pixels; used for text
    bool isRepeating = false;  // the texture repeats beyond its edges instead of being clamped
    bool isPixelated = false;  // the texture is magnified without interpolation
    Bitmap bitmap;
    int version = 0;
    // In a glyph texture, the pixel rows [x, y) that have changed since the last upload. If the range is
    // empty, the whole texture is uploaded.
    glm::ivec2 changedRows{0};
    std::shared_ptr<void> gpuResource;

private:
    std::shared_ptr<Decoding> decoding;
    float scale = 1;
};

// An image in the UI: a region of an atlas, or a whole texture. Immutable.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    glm::vec2 position, size;  // in pixels from the texture's top left corner
    // Widths of the nine-slice border in pixels: left, top, right, bottom. They stay the same when the sprite
    // is stretched.
    glm::vec4 border{0};
    float density = 1;  // texture pixels per reference pixel (see Canvas.h)

    static std::shared_ptr<const Sprite> FromTexture(std::shared_ptr<Texture> texture);
};

using TextureRef = std::shared_ptr<Texture>;
using SpriteRef = std::shared_ptr<const Sprite>;

// In content files, textures and sprites are specified by path: "UI/Title/Logo",
// "Atlases/CommonUI/ButtonBlue".
template <>
struct FieldTraits<TextureRef> {
    static void Read(const ContentNode& from, TextureRef& field, ReferenceResolver& resolver);
    static void Release(TextureRef& field) { field = nullptr; }
};
template <>
struct FieldTraits<SpriteRef> {
    static void Read(const ContentNode& from, SpriteRef& field, ReferenceResolver& resolver);
    static void Release(SpriteRef& field) { field = nullptr; }
};

}  // namespace engine
