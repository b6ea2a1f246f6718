#include "engine/resources/Texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <future>

#include "engine/core/ContentNode.h"
#include "engine/core/Log.h"
#include "engine/core/ThreadPool.h"
#include "engine/resources/PackedBitmap.h"
#include "engine/resources/Resources.h"

namespace engine {
namespace {

int ScaledLength(int length, float scale) {
    return std::max(1, static_cast<int>(std::lround(length * scale)));
}

// Weights for resizing an image along one axis: the fraction of each target pixel that each source pixel
// covers.
struct ResizeWeights {
    int count = 0;           // number of weights for each target pixel
    std::vector<int> first;  // index of the first source pixel for each target pixel
    std::vector<float> weights;

    ResizeWeights(int oldLength, int newLength) {
        const double step = double(oldLength) / newLength;
        count = std::min(oldLength, static_cast<int>(std::ceil(step)) + 1);
        for (int i = 0; i < newLength; ++i) {
            const double from = i * step, to = std::min<double>(from + step, oldLength);
            first.push_back(std::min(static_cast<int>(from), oldLength - count));
            for (int old = first.back(); old < first.back() + count; ++old)
                weights.push_back(
                    float(std::max(0.0, std::min<double>(to, old + 1) - std::max<double>(from, old)) / step));
        }
    }
};

// The maximum number of pixels in an image (128 MB when decoded). Prevents a downloaded file from exhausting
// the memory by declaring a huge size.
constexpr std::int64_t maxPixels = 1 << 25;

int ReadNumber(std::span<const std::uint8_t> bytes, std::size_t at, int length) {
    std::uint32_t number = 0;
    for (int i = 0; i < length; ++i) number = number << 8 | bytes[at + i];
    return static_cast<int>(number);
}

bool BeginsWith(std::span<const std::uint8_t> bytes, std::string_view start) {
    return bytes.size() >= start.size() && std::memcmp(bytes.data(), start.data(), start.size()) == 0;
}

// Returns true if a progressive JPEG has so many scans that decoding it would take too long: the decoder
// processes all pixels for each scan, even if the scan contains hardly any data. Normal files have about ten
// scans.
bool HasTooManyScans(std::span<const std::uint8_t> segments) {
    constexpr int maxScans = 50;
    int scans = 0;
    for (std::size_t at = 0; at + 4 <= segments.size() && scans <= maxScans;) {
        const int kind = segments[at] == 0xFF ? segments[at + 1] : 0;
        if (kind == 0xD9) break;  // end of image
        if (kind <= 0x01 || kind == 0xFF || (kind >= 0xD0 && kind < 0xD9)) {
            ++at;  // skip a byte of compressed image data between two segments
        } else {
            if (kind == 0xDA) ++scans;
            at += 2 + ReadNumber(segments, at + 2, 2);
        }
    }
    return scans > maxScans;
}

// A JPEG file is a sequence of segments, each with a type and a length. The image size is in the frame
// header, which can only be preceded by tables, metadata and comments.
glm::ivec2 JpegSize(std::span<const std::uint8_t> bytes) {
    for (std::size_t at = 2; at + 9 <= bytes.size() && bytes[at] == 0xFF;) {
        const int kind = bytes[at + 1];
        const bool isFiller = kind == 0xFF, isTable = kind == 0xC4 || kind == 0xCC || kind >= 0xDB;
        if (isFiller)
            ++at;
        else if (isTable)
            at += 2 + ReadNumber(bytes, at + 2, 2);
        else if (kind >= 0xC0 && kind < 0xD0 && !HasTooManyScans(bytes.subspan(at)))
            return {ReadNumber(bytes, at + 7, 2), ReadNumber(bytes, at + 5, 2)};
        else
            break;
    }
    return {0, 0};
}

// A PNG file is a sequence of chunks, each with a length. The image size is in the first chunk. All chunks
// are checked, because the decoder hangs if a chunk extends beyond the end of the file.
glm::ivec2 PngSize(std::span<const std::uint8_t> bytes) {
    constexpr std::uint64_t chunkOverhead = 12;  // bytes for the length, type and CRC of a chunk
    for (std::uint64_t at = 8, next; at + chunkOverhead <= bytes.size(); at = next) {
        next = at + chunkOverhead + static_cast<std::uint32_t>(ReadNumber(bytes, at, 4));
        if (next <= bytes.size() && BeginsWith(bytes.subspan(at + 4), "IEND"))
            return {ReadNumber(bytes, 16, 4), ReadNumber(bytes, 20, 4)};
    }
    return {0, 0};
}

}  // namespace

// Reads the size from the file header, so it can be checked before any memory is allocated for the pixels.
std::optional<glm::ivec2> Bitmap::SizeOf(std::span<const std::uint8_t> bytes) {
    constexpr std::string_view png("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), jpeg("\xFF\xD8");
    glm::ivec2 size(0);
    if (auto packed = PackedBitmap::Open(bytes))
        size = {packed->width, packed->height};
    else if (BeginsWith(bytes, png))
        size = PngSize(bytes);
    else if (BeginsWith(bytes, jpeg))
        size = JpegSize(bytes);
    if (size.x <= 0 || size.y <= 0 || std::int64_t(size.x) * size.y > maxPixels) return std::nullopt;
    return size;
}

std::optional<Bitmap> Bitmap::Decode(std::span<const std::uint8_t> bytes) {
    if (!SizeOf(bytes)) return std::nullopt;
    if (auto packed = PackedBitmap::Open(bytes)) {
        Bitmap bitmap{packed->width, packed->height, packed->Pixels(), true};
        return bitmap.pixels.empty() ? std::nullopt : std::optional(std::move(bitmap));
    }
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!decoded) return std::nullopt;
    Surface rows = std::move(decoded);
    if (rows->format->format != SDL_PIXELFORMAT_RGBA32)
        rows.reset(SDL_ConvertSurfaceFormat(rows.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rows) return std::nullopt;
    Bitmap bitmap{rows->w, rows->h, {}};
    std::size_t rowLength = std::size_t(rows->w) * 4;
    bitmap.pixels.reserve(rowLength * rows->h);
    for (int y = 0; y < rows->h; ++y) {
        auto row = static_cast<const std::uint8_t*>(rows->pixels) + std::size_t(y) * rows->pitch;
        bitmap.pixels.insert(bitmap.pixels.end(), row, row + rowLength);
    }
    return bitmap;
}

void Bitmap::Premultiply() {
    if (std::exchange(isPremultiplied, true)) return;
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        unsigned a = pixels[i + 3];
        for (int c = 0; c < 3; ++c)
            pixels[i + c] = static_cast<std::uint8_t>((pixels[i + c] * a + 127) / 255);
    }
}

void Bitmap::Unpremultiply() {
    if (!std::exchange(isPremultiplied, false)) return;
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const unsigned a = std::max<unsigned>(pixels[i + 3], 1);
        for (int c = 0; c < 3; ++c)
            pixels[i + c] = static_cast<std::uint8_t>(std::min((pixels[i + c] * 255 + a / 2) / a, 255u));
    }
}

void Bitmap::Shrink(int newWidth, int newHeight) {
    const ResizeWeights columns(width, newWidth), rows(height, newHeight);
    const std::size_t length = std::size_t(width) * 4;
    std::vector<float> line(length);
    std::vector<std::uint8_t> result(std::size_t(newWidth) * newHeight * 4);
    std::uint8_t* to = result.data();
    for (int y = 0; y < newHeight; ++y) {
        // Sums start at 0.5, so the conversion to integers rounds to the nearest value.
        std::fill(line.begin(), line.end(), 0.5f);
        for (int i = 0; i < rows.count; ++i) {
            const std::uint8_t* from = &pixels[(rows.first[y] + i) * length];
            const float weight = rows.weights[y * rows.count + i];
            if (weight == 0) continue;
            for (std::size_t k = 0; k < length; ++k) line[k] += from[k] * weight;
        }
        for (int x = 0; x < newWidth; ++x, to += 4) {
            const float* from = &line[columns.first[x] * 4];
            const float* weight = &columns.weights[x * columns.count];
            float sum[4] = {};
            for (int i = 0; i < columns.count; ++i)
                for (int channel = 0; channel < 4; ++channel)
                    sum[channel] += from[i * 4 + channel] * weight[i];
            for (int channel = 0; channel < 4; ++channel)
                to[channel] = static_cast<std::uint8_t>(std::min(sum[channel], 255.0f));
        }
    }
    width = newWidth;
    height = newHeight;
    pixels = std::move(result);
}

bool Bitmap::SavePng(const std::string& file) const {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width,
                                                              height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

struct Texture::Decoding {
    std::future<std::optional<Bitmap>> bitmap;
};

std::shared_ptr<Texture> Texture::FromFile(std::string name, std::vector<std::uint8_t> bytes, float scale) {
    const auto size = Bitmap::SizeOf(bytes);
    if (!size) return nullptr;
    auto texture = std::make_shared<Texture>(std::move(name), Bitmap{size->x, size->y, {}});
    texture->Decode(std::move(bytes), scale);
    return texture;
}

void Texture::Decode(std::vector<std::uint8_t> bytes, float newScale) {
    // IMG_Init is called on the main thread, because it isn't thread-safe.
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    scale = newScale;
    ++version;
    decoding = std::make_shared<Decoding>(Decoding{RunOnThreadPool([bytes = std::move(bytes), newScale] {
        auto bitmap = Bitmap::Decode(bytes);
        if (!bitmap) return bitmap;
        bitmap->Premultiply();
        if (newScale < 1)
            bitmap->Shrink(ScaledLength(bitmap->width, newScale), ScaledLength(bitmap->height, newScale));
        return bitmap;
    })});
}

bool Texture::IsDecoded() const {
    return !decoding || decoding->bitmap.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Texture::Await() {
    if (!decoding) return;
    auto decoded = decoding->bitmap.get();
    decoding = nullptr;
    if (decoded && decoded->width == ScaledLength(width, scale) &&
        decoded->height == ScaledLength(height, scale))
        bitmap = std::move(*decoded);
    else
        LogError(name + ": expected a complete image");
}

SpriteRef Sprite::FromTexture(TextureRef texture) {
    glm::vec2 size(texture->width, texture->height);
    std::string name = texture->name;
    return std::make_shared<Sprite>(Sprite{std::move(name), std::move(texture), {0, 0}, size});
}

void FieldTraits<TextureRef>::Read(const ContentNode& from, TextureRef& field, PrefabReader&) {
    field = from.Is(ContentNode::Kind::Null) ? nullptr : Resources::Texture(from.Text());
    if (!field && !from.Is(ContentNode::Kind::Null))
        from.FailExpecting("the path of an image instead of \"" + from.text + "\"");
}

void FieldTraits<SpriteRef>::Read(const ContentNode& from, SpriteRef& field, PrefabReader&) {
    field = from.Is(ContentNode::Kind::Null) ? nullptr : Resources::Sprite(from.Text());
    if (!field && !from.Is(ContentNode::Kind::Null))
        from.FailExpecting("the path of an image, or ATLAS/SPRITE, instead of \"" + from.text + "\"");
}

}  // namespace engine
