#include "engine/resources/TextureAtlas.h"

#include <algorithm>
#include <charconv>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

SpriteRef ReadSprite(const std::string& name, const ContentNode& from, const TextureRef& texture,
                     float density) {
    auto& numbers = from.List();
    if (numbers.size() != 4 && numbers.size() != 8)
        from.FailExpecting("[x, y, width, height] and perhaps the border's left, top, right, bottom");
    auto number = [&](std::size_t i) { return i < numbers.size() ? float(numbers[i].Number()) : 0; };
    Sprite sprite{name, texture, {number(0), number(1)}, {number(2), number(3)}};
    sprite.border = {number(4), number(5), number(6), number(7)};
    sprite.density = density;
    glm::vec2 end = sprite.position + sprite.size;
    if (sprite.position.x < 0 || sprite.position.y < 0 || end.x > texture->width || end.y > texture->height)
        from.FailExpecting("a region inside the image");
    return std::make_shared<Sprite>(std::move(sprite));
}

std::vector<SpriteRef> ReadAtlas(std::string_view text, const std::string& file, const TextureRef& texture) {
    std::vector<SpriteRef> sprites;
    try {
        auto atlas = ContentNode::Parse(text, file);
        const ContentNode* density = atlas.Find("density");
        const ContentNode* regions = atlas.Find("sprites");
        if (!regions) atlas.FailExpecting("\"sprites\"");
        for (auto& [name, region] : regions->Object())
            sprites.push_back(ReadSprite(name, region, texture, density ? float(density->Number()) : 1));
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return sprites;
}

}  // namespace

float DensityOf(std::string_view atlas) {
    constexpr std::string_view key = "\"density\":";
    std::size_t at = atlas.find(key);
    float density = 1;
    if (at == atlas.npos) return density;
    at = std::min(atlas.find_first_not_of(' ', at + key.size()), atlas.size());
    std::from_chars(atlas.data() + at, atlas.data() + atlas.size(), density);
    return density > 0 ? density : 1;
}

TextureAtlas::TextureAtlas(TextureRef texture, std::string_view atlas, const std::string& file)
    : texture(std::move(texture)) {
    if (!atlas.empty()) sprites = ReadAtlas(atlas, file, this->texture);
    if (sprites.empty()) sprites.push_back(Sprite::FromTexture(this->texture));
}

bool TextureAtlas::IsUsed() const {
    auto isHeld = [](const SpriteRef& sprite) { return sprite.use_count() > 1; };
    return texture.use_count() > long(1 + sprites.size()) ||
           std::any_of(sprites.begin(), sprites.end(), isHeld);
}

}  // namespace engine
