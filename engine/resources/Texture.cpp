#include "engine/resources/Texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <future>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

int Part(int length, float share) { return std::max(1, static_cast<int>(std::lround(length * share))); }

// How much of which old pixels lies in a new one, along one direction.
struct Cover {
    int first;
    std::vector<float> weights;
};

std::vector<Cover> CoversOf(int oldLength, int newLength) {
    std::vector<Cover> covers(newLength);
    double step = double(oldLength) / newLength;
    for (int i = 0; i < newLength; ++i) {
        double from = i * step, to = std::min<double>(from + step, oldLength);
        covers[i].first = static_cast<int>(from);
        for (int old = covers[i].first; old < to; ++old)
            covers[i].weights.push_back(
                float((std::min<double>(to, old + 1) - std::max<double>(from, old)) / step));
    }
    return covers;
}

}  // namespace

std::optional<Picture> Picture::Decode(std::span<const std::uint8_t> bytes) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!decoded) return std::nullopt;
    Surface rows = std::move(decoded);
    if (rows->format->format != SDL_PIXELFORMAT_RGBA32)
        rows.reset(SDL_ConvertSurfaceFormat(rows.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rows) return std::nullopt;
    Picture picture{rows->w, rows->h, {}};
    std::size_t rowLength = std::size_t(rows->w) * 4;
    picture.pixels.reserve(rowLength * rows->h);
    for (int y = 0; y < rows->h; ++y) {
        auto row = static_cast<const std::uint8_t*>(rows->pixels) + std::size_t(y) * rows->pitch;
        picture.pixels.insert(picture.pixels.end(), row, row + rowLength);
    }
    return picture;
}

void Picture::Multiply() {
    if (std::exchange(isMultiplied, true)) return;
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        unsigned a = pixels[i + 3];
        for (int c = 0; c < 3; ++c)
            pixels[i + c] = static_cast<std::uint8_t>((pixels[i + c] * a + 127) / 255);
    }
}

void Picture::Shrink(int newWidth, int newHeight) {
    std::vector<Cover> columns = CoversOf(width, newWidth), rows = CoversOf(height, newHeight);
    std::vector<float> line(std::size_t(width) * 4);
    std::vector<std::uint8_t> result;
    result.reserve(std::size_t(newWidth) * newHeight * 4);
    for (const Cover& row : rows) {
        std::fill(line.begin(), line.end(), 0.5f);  // for rounding
        for (std::size_t i = 0; i < row.weights.size(); ++i) {
            const std::uint8_t* from = &pixels[(row.first + i) * line.size()];
            for (std::size_t k = 0; k < line.size(); ++k) line[k] += from[k] * row.weights[i];
        }
        for (const Cover& column : columns)
            for (int channel = 0; channel < 4; ++channel) {
                float sum = 0;
                for (std::size_t i = 0; i < column.weights.size(); ++i)
                    sum += line[(column.first + i) * 4 + channel] * column.weights[i];
                result.push_back(static_cast<std::uint8_t>(std::min(sum, 255.0f)));
            }
    }
    width = newWidth, height = newHeight;
    pixels = std::move(result);
}

bool Picture::SavePng(const std::string& file) const {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width,
                                                              height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

struct Texture::Decoding {
    std::future<std::optional<Picture>> picture;
};

std::shared_ptr<Texture> Texture::FromPng(std::string name, std::vector<std::uint8_t> bytes, float share) {
    // The signature, then the first chunk: length, "IHDR", width, height.
    constexpr std::string_view signature("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
    if (bytes.size() < 24 || std::memcmp(bytes.data(), signature.data(), signature.size()) != 0)
        return nullptr;
    auto number = [&](int at) {
        return bytes[at] << 24 | bytes[at + 1] << 16 | bytes[at + 2] << 8 | bytes[at + 3];
    };
    auto texture = std::make_shared<Texture>(std::move(name), Picture{number(16), number(20), {}});
    texture->Decode(std::move(bytes), share);
    return texture;
}

void Texture::Decode(std::vector<std::uint8_t> bytes, float newShare) {
    IMG_Init(IMG_INIT_PNG);  // not by two threads at once
    share = newShare;
    ++version;
    decoding = std::make_shared<Decoding>(
        Decoding{std::async(std::launch::async, [bytes = std::move(bytes), newShare] {
            auto picture = Picture::Decode(bytes);
            if (!picture) return picture;
            picture->Multiply();
            if (newShare < 1)
                picture->Shrink(Part(picture->width, newShare), Part(picture->height, newShare));
            return picture;
        })});
}

bool Texture::IsDecoded() const {
    return !decoding || decoding->picture.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Texture::Await() {
    if (!decoding) return;
    auto decoded = decoding->picture.get();
    decoding = nullptr;
    if (decoded && decoded->width == Part(width, share) && decoded->height == Part(height, share))
        picture = std::move(*decoded);
    else
        LogError(name + ": expected a whole picture");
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
