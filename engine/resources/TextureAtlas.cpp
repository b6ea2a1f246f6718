/*
 * Turns the text of an atlas into sprites that share one texture, and tells whether anything
 * outside the atlas still holds them. Regions are checked against the texture's original size, so
 * its pixels needn't be decoded yet. If the text is empty or yields no sprites, a single sprite
 * covers the whole texture, so a new atlas has at least one.
 */
#include "engine/resources/TextureAtlas.h"

#include <algorithm>
#include <charconv>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

SpriteRef ReadSprite(const std::string& name, const ContentNode& region, const TextureRef& texture,
                     float density) {
    const std::vector<ContentNode>& numbers = region.List();
    if (numbers.size() != 4 && numbers.size() != 8)
        region.FailExpecting("[x, y, width, height] and perhaps the border's left, top, right, bottom");

    // Missing numbers count as 0, so a region with four numbers gets no border.
    auto number = [&](std::size_t i) { return i < numbers.size() ? float(numbers[i].Number()) : 0; };
    Sprite sprite{
        .name = name,
        .texture = texture,
        .position = {number(0), number(1)},
        .size = {number(2), number(3)},
        .border = {number(4), number(5), number(6), number(7)},
        .density = density,
    };
    const glm::vec2 end = sprite.position + sprite.size;
    if (sprite.position.x < 0 || sprite.position.y < 0 || end.x > texture->width || end.y > texture->height)
        region.FailExpecting("a region inside the image");
    return std::make_shared<Sprite>(std::move(sprite));
}

std::vector<SpriteRef> ReadSprites(std::string_view atlasText, const std::string& file,
                                   const TextureRef& texture) {
    // Declared outside the try block, so sprites read before a content error are kept.
    std::vector<SpriteRef> sprites;
    try {
        const ContentNode atlas = ContentNode::Parse(atlasText, file);
        const ContentNode* densityNode = atlas.Find("density");
        const ContentNode* regions = atlas.Find("sprites");
        if (!regions) atlas.FailExpecting("\"sprites\"");
        for (const auto& [name, region] : regions->Object()) {
            const float density = densityNode ? float(densityNode->Number()) : 1;
            sprites.push_back(ReadSprite(name, region, texture, density));
        }
    } catch (const ContentError& error) {
        LogError(error.what());
    }
    return sprites;
}

}  // namespace

// Searches the text instead of parsing it. The result is 1 if the key is missing, or if its number
// is unreadable or not positive.
float DensityOf(std::string_view atlasText) {
    constexpr std::string_view key = "\"density\":";
    const std::size_t keyStart = atlasText.find(key);
    if (keyStart == atlasText.npos) return 1;

    std::string_view number = atlasText.substr(keyStart + key.size());
    number.remove_prefix(std::min(number.find_first_not_of(' '), number.size()));
    float density = 1;
    std::from_chars(number.data(), number.data() + number.size(), density);
    return density > 0 ? density : 1;
}

TextureAtlas::TextureAtlas(TextureRef texture, std::string_view atlasText, const std::string& file)
    : texture(std::move(texture)) {
    // The parameter `texture` has been moved from, so the member must be used here.
    if (!atlasText.empty()) sprites = ReadSprites(atlasText, file, this->texture);
    if (sprites.empty()) sprites.push_back(Sprite::FromTexture(this->texture));
}

bool TextureAtlas::IsUsed() const {
    // With three sprites, this is 4; a higher count means that the texture is held elsewhere.
    const long internalReferences = long(1 + sprites.size());  // held by this atlas and its sprites
    if (texture.use_count() > internalReferences) return true;
    // Sharing a sprite doesn't raise the texture's count, so the sprites are checked separately.
    return std::any_of(sprites.begin(), sprites.end(),
                       [](const SpriteRef& sprite) { return sprite.use_count() > 1; });
}

}  // namespace engine
