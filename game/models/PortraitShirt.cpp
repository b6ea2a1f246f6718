#include "game/models/PortraitShirt.h"

#include <algorithm>

#include "engine/resources/Resources.h"

namespace game {
namespace {

// Returns the red, green, blue and alpha of a pixel. `u` and `v` are texture coordinates.
const std::uint8_t* PixelAt(const engine::Bitmap& bitmap, float u, float v) {
    const int column = static_cast<int>(u * static_cast<float>(bitmap.width));
    const int row = static_cast<int>(v * static_cast<float>(bitmap.height));
    return &bitmap.pixels[static_cast<std::size_t>(row * bitmap.width + column) * 4];
}

// Multiplies the colours of the shirt by those of the kit.
void DyeShirt(engine::Bitmap& shirt, const engine::Bitmap& kit) {
    // The region of the kit texture that a portrait shows, in texture coordinates. The front of the kit is in
    // the upper left of the texture. Pixels beyond its edges get the colour of the edge.
    constexpr float left = -0.09f, regionWidth = 0.66f, top = -0.74f, regionHeight = 1.16f;
    constexpr float frontLeft = 0.01f, frontRight = 0.49f, frontTop = 0.06f, frontBottom = 0.5f;

    std::uint8_t* pixel = shirt.pixels.data();
    for (int y = 0; y < shirt.height; ++y)
        for (int x = 0; x < shirt.width; ++x) {
            const float u = left + regionWidth * static_cast<float>(x) / static_cast<float>(shirt.width);
            const float v = top + regionHeight * static_cast<float>(y) / static_cast<float>(shirt.height);
            const std::uint8_t* kitPixel =
                PixelAt(kit, std::clamp(u, frontLeft, frontRight), std::clamp(v, frontTop, frontBottom));
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>(pixel[i] * kitPixel[i] / 255);
            pixel += 4;
        }
}

// Draws the collar over the shirt. Only the opacity of the collar's pixels is used.
void AddCollar(engine::Bitmap& shirt, const engine::Bitmap& collar, const std::uint8_t* color) {
    for (std::size_t offset = 0; offset < shirt.pixels.size(); offset += 4) {
        std::uint8_t* pixel = &shirt.pixels[offset];
        const int opacity = collar.pixels[offset + 3];
        for (int i = 0; i < 3; ++i)
            pixel[i] = static_cast<std::uint8_t>((pixel[i] * (255 - opacity) + color[i] * opacity) / 255);
        pixel[3] = static_cast<std::uint8_t>(std::max<int>(pixel[3], opacity));
    }
}

}  // namespace

engine::SpriteRef PortraitShirt::Create(engine::Texture& kit) {
    const engine::TextureRef shirtShape = engine::Resources::Texture("Pictures/portrait-shirt");
    const engine::TextureRef collar = engine::Resources::Texture("Pictures/portrait-collar");
    if (!shirtShape || !collar) return nullptr;

    kit.AwaitDecoding();
    shirtShape->AwaitDecoding();
    collar->AwaitDecoding();
    engine::Bitmap shirt = shirtShape->bitmap;
    if (kit.bitmap.pixels.empty() || shirt.pixels.empty() ||
        collar->bitmap.pixels.size() != shirt.pixels.size())
        return nullptr;

    DyeShirt(shirt, kit.bitmap);
    const std::uint8_t* collarColor = PixelAt(kit.bitmap, 0.76f, 0.9f);  // the trim of the kit
    AddCollar(shirt, collar->bitmap, collarColor);
    return engine::Sprite::FromTexture(
        std::make_shared<engine::Texture>("shirt of " + kit.name, std::move(shirt)));
}

}  // namespace game
