#include "game/models/PortraitShirt.h"

#include <algorithm>

#include "engine/resources/Resources.h"

namespace game {

engine::SpriteRef PortraitShirt::Create(engine::Texture& kit) {
    const engine::TextureRef shirtShape = engine::Resources::Texture("Pictures/portrait-shirt"),
                             collar = engine::Resources::Texture("Pictures/portrait-collar");
    if (!shirtShape || !collar) return nullptr;
    kit.Await();
    shirtShape->Await();
    collar->Await();
    const engine::Bitmap& kitBitmap = kit.bitmap;
    engine::Bitmap shirt = shirtShape->bitmap;
    if (kitBitmap.pixels.empty() || shirt.pixels.empty() ||
        collar->bitmap.pixels.size() != shirt.pixels.size())
        return nullptr;
    auto kitPixelAt = [&kitBitmap](float u, float v) {  // u, v: texture coordinates
        const int column = static_cast<int>(u * static_cast<float>(kitBitmap.width));
        const int row = static_cast<int>(v * static_cast<float>(kitBitmap.height));
        return &kitBitmap.pixels[static_cast<std::size_t>(row * kitBitmap.width + column) * 4];
    };
    // The region of the kit texture that a portrait shows, in texture coordinates. The front of the kit is in
    // the upper left of the texture.
    constexpr float left = -0.09f, regionWidth = 0.66f, top = -0.74f, regionHeight = 1.16f;
    const std::uint8_t* collarColor = kitPixelAt(0.76f, 0.9f);
    for (int y = 0; y < shirt.height; ++y)
        for (int x = 0; x < shirt.width; ++x) {
            const float u = left + regionWidth * static_cast<float>(x) / static_cast<float>(shirt.width);
            const float v = top + regionHeight * static_cast<float>(y) / static_cast<float>(shirt.height);
            const std::uint8_t* kitPixel =
                kitPixelAt(std::clamp(u, 0.01f, 0.49f), std::clamp(v, 0.06f, 0.5f));
            const std::size_t offset = static_cast<std::size_t>(y * shirt.width + x) * 4;
            std::uint8_t* pixel = &shirt.pixels[offset];
            const int collarAlpha = collar->bitmap.pixels[offset + 3];
            for (int i = 0; i < 3; ++i)
                pixel[i] = static_cast<std::uint8_t>(
                    (pixel[i] * kitPixel[i] / 255 * (255 - collarAlpha) + collarColor[i] * collarAlpha) /
                    255);
            pixel[3] = static_cast<std::uint8_t>(std::max<int>(pixel[3], collarAlpha));
        }
    return engine::Sprite::FromTexture(
        std::make_shared<engine::Texture>("shirt of " + kit.name, std::move(shirt)));
}

}  // namespace game
