#include "game/models/PortraitShirt.h"

#include <algorithm>

#include "engine/resources/Resources.h"

namespace game {

engine::SpriteRef PortraitShirt::Make(engine::Texture& kit) {
    const engine::TextureRef shape = engine::Resources::Texture("Pictures/portrait-shirt");
    if (!shape) return nullptr;
    kit.Await(), shape->Await();
    const engine::Picture& sheet = kit.picture;
    engine::Picture shirt = shape->picture;
    if (sheet.pixels.empty() || shirt.pixels.empty()) return nullptr;
    // The kit's front lies in the upper left of its sheet. A portrait shows so much of it, in shares of both.
    constexpr float left = -0.09f, across = 0.66f, top = -0.74f, down = 1.16f;
    for (int y = 0; y < shirt.height; ++y)
        for (int x = 0; x < shirt.width; ++x) {
            const float u = left + across * static_cast<float>(x) / static_cast<float>(shirt.width);
            const float v = top + down * static_cast<float>(y) / static_cast<float>(shirt.height);
            const int column =
                static_cast<int>(std::clamp(u, 0.01f, 0.49f) * static_cast<float>(sheet.width));
            const int row = static_cast<int>(std::clamp(v, 0.06f, 0.5f) * static_cast<float>(sheet.height));
            const std::uint8_t* cloth =
                &sheet.pixels[static_cast<std::size_t>(row * sheet.width + column) * 4];
            std::uint8_t* pixel = &shirt.pixels[static_cast<std::size_t>(y * shirt.width + x) * 4];
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>(pixel[i] * cloth[i] / 255);
        }
    return engine::Sprite::Whole(std::make_shared<engine::Texture>("shirt of " + kit.name, std::move(shirt)));
}

}  // namespace game
