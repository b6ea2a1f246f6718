#include "game/models/PortraitShirt.h"

#include <algorithm>

#include "engine/resources/Resources.h"

namespace game {

engine::SpriteRef PortraitShirt::Make(engine::Texture& kit) {
    const engine::TextureRef shape = engine::Resources::Texture("Pictures/portrait-shirt"),
                             collar = engine::Resources::Texture("Pictures/portrait-collar");
    if (!shape || !collar) return nullptr;
    kit.Await(), shape->Await(), collar->Await();
    const engine::Picture& sheet = kit.picture;
    engine::Picture shirt = shape->picture;
    if (sheet.pixels.empty() || shirt.pixels.empty() || collar->picture.pixels.size() != shirt.pixels.size())
        return nullptr;
    auto clothAt = [&sheet](float u, float v) {  // in shares of the sheet
        const int column = static_cast<int>(u * static_cast<float>(sheet.width));
        const int row = static_cast<int>(v * static_cast<float>(sheet.height));
        return &sheet.pixels[static_cast<std::size_t>(row * sheet.width + column) * 4];
    };
    // The kit's front lies in the upper left of its sheet. A portrait shows so much of it, in shares of both.
    constexpr float left = -0.09f, across = 0.66f, top = -0.74f, down = 1.16f;
    const std::uint8_t* trim = clothAt(0.76f, 0.9f);
    for (int y = 0; y < shirt.height; ++y)
        for (int x = 0; x < shirt.width; ++x) {
            const float u = left + across * static_cast<float>(x) / static_cast<float>(shirt.width);
            const float v = top + down * static_cast<float>(y) / static_cast<float>(shirt.height);
            const std::uint8_t* cloth = clothAt(std::clamp(u, 0.01f, 0.49f), std::clamp(v, 0.06f, 0.5f));
            const std::size_t place = static_cast<std::size_t>(y * shirt.width + x) * 4;
            std::uint8_t* pixel = &shirt.pixels[place];
            const int covered = collar->picture.pixels[place + 3];
            for (int i = 0; i < 3; ++i)
                pixel[i] = static_cast<std::uint8_t>(
                    (pixel[i] * cloth[i] / 255 * (255 - covered) + trim[i] * covered) / 255);
            pixel[3] = static_cast<std::uint8_t>(std::max<int>(pixel[3], covered));
        }
    return engine::Sprite::Whole(std::make_shared<engine::Texture>("shirt of " + kit.name, std::move(shirt)));
}

}  // namespace game
