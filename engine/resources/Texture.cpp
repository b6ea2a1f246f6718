#include "engine/resources/Texture.h"

#include <SDL_image.h>

#include <cstring>

#include "engine/core/ContentNode.h"
#include "engine/resources/Resources.h"

namespace engine {

std::optional<Picture> Picture::Decode(std::span<const std::uint8_t> bytes) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!decoded) return std::nullopt;
    Surface rows(SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rows) return std::nullopt;
    Picture picture{rows->w, rows->h, {}};
    std::size_t rowLength = std::size_t(rows->w) * 4;
    picture.pixels.resize(rowLength * rows->h);
    for (int y = 0; y < rows->h; ++y)
        std::memcpy(picture.pixels.data() + y * rowLength,
                    static_cast<const std::uint8_t*>(rows->pixels) + std::size_t(y) * rows->pitch, rowLength);
    return picture;
}

bool Picture::SavePng(const std::string& file) const {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width,
                                                              height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

SpriteRef Sprite::Whole(TextureRef texture) {
    glm::vec2 size(texture->width, texture->height);
    std::string name = texture->name;
    return std::make_shared<Sprite>(Sprite{std::move(name), std::move(texture), {0, 0}, size});
}

void FieldTraits<TextureRef>::Read(const ContentNode& from, TextureRef& field, PrefabReader&) {
    field = from.Is(ContentNode::Kind::Null) ? nullptr : Resources::Texture(from.Text());
    if (!field && !from.Is(ContentNode::Kind::Null))
        from.Fail("the path of a picture instead of \"" + from.text + "\"");
}

void FieldTraits<SpriteRef>::Read(const ContentNode& from, SpriteRef& field, PrefabReader&) {
    field = from.Is(ContentNode::Kind::Null) ? nullptr : Resources::Sprite(from.Text());
    if (!field && !from.Is(ContentNode::Kind::Null))
        from.Fail("the path of a picture, or ATLAS/SPRITE, instead of \"" + from.text + "\"");
}

}  // namespace engine
