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
    int countPerTarget = 0;         // number of weights for each target pixel
    std::vector<int> firstSources;  // index of the first source pixel for each target pixel
    std::vector<float> weights;

    ResizeWeights(int sourceLength, int targetLength) {
        const double sourcesPerTarget = double(sourceLength) / targetLength;
        countPerTarget = std::min(sourceLength, static_cast<int>(std::ceil(sourcesPerTarget)) + 1);
        for (int target = 0; target < targetLength; ++target) {
            // The target pixel covers the source range [begin, end).
            const double begin = target * sourcesPerTarget;
            const double end = std::min<double>(begin + sourcesPerTarget, sourceLength);
            const int firstSource = std::min(static_cast<int>(begin), sourceLength - countPerTarget);
            firstSources.push_back(firstSource);
            for (int source = firstSource; source < firstSource + countPerTarget; ++source) {
                const double overlap = std::min<double>(end, source + 1) - std::max<double>(begin, source);
                weights.push_back(float(std::max(0.0, overlap) / sourcesPerTarget));
            }
        }
    }
};

// Combines the source rows that target row `y` covers into a single line.
void ShrinkRows(std::span<const std::uint8_t> pixels, const ResizeWeights& rows, int y,
                std::span<float> line) {
    // Sums start at 0.5, so the conversion to integers rounds to the nearest value.
    std::fill(line.begin(), line.end(), 0.5f);
    for (int i = 0; i < rows.countPerTarget; ++i) {
        const float weight = rows.weights[y * rows.countPerTarget + i];
        if (weight == 0) continue;
        const std::uint8_t* sourceRow = &pixels[(rows.firstSources[y] + i) * line.size()];
        for (std::size_t k = 0; k < line.size(); ++k) line[k] += sourceRow[k] * weight;
    }
}

// Combines the pixels of a line that each target pixel covers, and writes the result to `targetRow`.
void ShrinkColumns(std::span<const float> line, const ResizeWeights& columns, std::uint8_t* targetRow) {
    for (std::size_t x = 0; x < columns.firstSources.size(); ++x) {
        const float* sources = &line[columns.firstSources[x] * 4];
        const float* weights = &columns.weights[x * columns.countPerTarget];
        float sum[4] = {};
        for (int i = 0; i < columns.countPerTarget; ++i)
            for (int channel = 0; channel < 4; ++channel)
                sum[channel] += sources[i * 4 + channel] * weights[i];
        for (int channel = 0; channel < 4; ++channel)
            targetRow[x * 4 + channel] = static_cast<std::uint8_t>(std::min(sum[channel], 255.0f));
    }
}

// The maximum number of pixels in an image (128 MB when decoded). Prevents a downloaded file from exhausting
// the memory by declaring a huge size.
constexpr std::int64_t maxPixels = 1 << 25;

// Reads a big-endian number with this many bytes.
int ReadNumber(std::span<const std::uint8_t> bytes, std::size_t offset, int length) {
    std::uint32_t number = 0;
    for (int i = 0; i < length; ++i) number = number << 8 | bytes[offset + i];
    return static_cast<int>(number);
}

bool BeginsWith(std::span<const std::uint8_t> bytes, std::string_view start) {
    return bytes.size() >= start.size() && std::memcmp(bytes.data(), start.data(), start.size()) == 0;
}

// Types of the segments in a JPEG file. Each segment begins with the byte 0xFF, followed by its type.
struct JpegSegment {
    enum Type {
        FirstFrameHeader = 0xC0,
        HuffmanTables = 0xC4,
        ArithmeticTables = 0xCC,
        LastFrameHeader = 0xCF,
        FirstRestart = 0xD0,
        EndOfImage = 0xD9,
        ScanHeader = 0xDA,
        QuantizationTables = 0xDB,  // this and all higher types are tables, metadata or comments
        Filler = 0xFF,              // not a segment: the next byte is the type, or another filler
    };
};

// Returns the end of a JPEG segment. Its length is stored after the two bytes of its type, and doesn't
// include them.
std::size_t SegmentEnd(std::span<const std::uint8_t> bytes, std::size_t segmentStart) {
    return segmentStart + 2 + ReadNumber(bytes, segmentStart + 2, 2);
}

// Returns true if a progressive JPEG has so many scans that decoding it would take too long: the decoder
// processes all pixels for each scan, even if the scan contains hardly any data. Normal files have about ten
// scans.
bool HasTooManyScans(std::span<const std::uint8_t> segments) {
    constexpr int maxScans = 50;
    int scanCount = 0;
    std::size_t offset = 0;
    while (offset + 4 <= segments.size() && scanCount <= maxScans) {
        const int type = segments[offset] == 0xFF ? segments[offset + 1] : 0;
        if (type == JpegSegment::EndOfImage) break;

        // Between two segments, there may be compressed image data, which is skipped byte by byte.
        const bool isImageData = type <= 1 || type == JpegSegment::Filler ||
                                 (type >= JpegSegment::FirstRestart && type < JpegSegment::EndOfImage);
        if (isImageData) {
            ++offset;
            continue;
        }
        if (type == JpegSegment::ScanHeader) ++scanCount;
        offset = SegmentEnd(segments, offset);
    }
    return scanCount > maxScans;
}

// A JPEG file is a sequence of segments, each with a type and a length. The image size is in the frame
// header, which can only be preceded by tables, metadata and comments.
glm::ivec2 JpegSize(std::span<const std::uint8_t> bytes) {
    std::size_t offset = 2;  // after the signature
    while (offset + 9 <= bytes.size() && bytes[offset] == 0xFF) {
        const int type = bytes[offset + 1];
        if (type == JpegSegment::Filler) {
            ++offset;
            continue;
        }
        const bool isTable = type == JpegSegment::HuffmanTables || type == JpegSegment::ArithmeticTables ||
                             type >= JpegSegment::QuantizationTables;
        if (isTable) {
            offset = SegmentEnd(bytes, offset);
            continue;
        }

        const bool isFrameHeader =
            type >= JpegSegment::FirstFrameHeader && type <= JpegSegment::LastFrameHeader;
        if (!isFrameHeader || HasTooManyScans(bytes.subspan(offset))) break;
        // The size follows the segment's type and length, and the number of bits per colour channel.
        const int height = ReadNumber(bytes, offset + 5, 2);
        const int width = ReadNumber(bytes, offset + 7, 2);
        return {width, height};
    }
    return {0, 0};
}

// A PNG file is a sequence of chunks, each with a length. The image size is in the first chunk. All chunks
// are checked, because the decoder hangs if a chunk extends beyond the end of the file.
glm::ivec2 PngSize(std::span<const std::uint8_t> bytes) {
    constexpr std::uint64_t chunkOverhead = 12;  // bytes for the length, type and CRC of a chunk
    std::uint64_t offset = 8;                    // after the signature
    while (offset + chunkOverhead <= bytes.size()) {
        const auto length = static_cast<std::uint32_t>(ReadNumber(bytes, offset, 4));
        const std::uint64_t chunkEnd = offset + chunkOverhead + length;
        const bool isLastChunk = BeginsWith(bytes.subspan(offset + 4), "IEND");
        if (isLastChunk && chunkEnd <= bytes.size()) {
            const int width = ReadNumber(bytes, 16, 4);
            const int height = ReadNumber(bytes, 20, 4);
            return {width, height};
        }
        offset = chunkEnd;
    }
    return {0, 0};
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

std::optional<Bitmap> DecodePngOrJpeg(std::span<const std::uint8_t> bytes) {
    constexpr int freesStream = 1;
    SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    Surface surface(IMG_Load_RW(stream, freesStream), SDL_FreeSurface);
    if (!surface) return std::nullopt;
    if (surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) return std::nullopt;

    Bitmap bitmap{.width = surface->w, .height = surface->h};
    const std::size_t rowLength = std::size_t(surface->w) * 4;
    bitmap.pixels.reserve(rowLength * surface->h);
    for (int y = 0; y < surface->h; ++y) {
        auto row = static_cast<const std::uint8_t*>(surface->pixels) + std::size_t(y) * surface->pitch;
        bitmap.pixels.insert(bitmap.pixels.end(), row, row + rowLength);
    }
    return bitmap;
}

// Decodes an image file, premultiplies its colours and reduces its resolution to the scale.
std::optional<Bitmap> DecodeForTexture(std::span<const std::uint8_t> bytes, float scale) {
    std::optional<Bitmap> bitmap = Bitmap::Decode(bytes);
    if (!bitmap) return std::nullopt;
    bitmap->Premultiply();
    if (scale < 1) bitmap->Shrink(ScaledLength(bitmap->width, scale), ScaledLength(bitmap->height, scale));
    return bitmap;
}

}  // namespace

// Reads the size from the file header, so it can be checked before any memory is allocated for the pixels.
std::optional<glm::ivec2> Bitmap::SizeOf(std::span<const std::uint8_t> bytes) {
    constexpr std::string_view pngStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
    constexpr std::string_view jpegStart("\xFF\xD8");

    glm::ivec2 size(0);
    if (auto packed = PackedBitmap::Open(bytes))
        size = {packed->width, packed->height};
    else if (BeginsWith(bytes, pngStart))
        size = PngSize(bytes);
    else if (BeginsWith(bytes, jpegStart))
        size = JpegSize(bytes);
    if (size.x <= 0 || size.y <= 0 || std::int64_t(size.x) * size.y > maxPixels) return std::nullopt;
    return size;
}

std::optional<Bitmap> Bitmap::Decode(std::span<const std::uint8_t> bytes) {
    if (!SizeOf(bytes)) return std::nullopt;
    const std::optional<PackedBitmap> packed = PackedBitmap::Open(bytes);
    if (!packed) return DecodePngOrJpeg(bytes);

    Bitmap bitmap{
        .width = packed->width,
        .height = packed->height,
        .pixels = packed->Pixels(),
        .isPremultiplied = true,
    };
    if (bitmap.pixels.empty()) return std::nullopt;
    return bitmap;
}

void Bitmap::Premultiply() {
    if (isPremultiplied) return;
    isPremultiplied = true;
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        for (int channel = 0; channel < 3; ++channel) {
            std::uint8_t& color = pixels[i + channel];
            color = static_cast<std::uint8_t>((color * alpha + 127) / 255);
        }
    }
}

void Bitmap::Unpremultiply() {
    if (!isPremultiplied) return;
    isPremultiplied = false;
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const unsigned alpha = std::max<unsigned>(pixels[i + 3], 1);
        for (int channel = 0; channel < 3; ++channel) {
            std::uint8_t& color = pixels[i + channel];
            color = static_cast<std::uint8_t>(std::min((color * 255 + alpha / 2) / alpha, 255u));
        }
    }
}

void Bitmap::Shrink(int newWidth, int newHeight) {
    const ResizeWeights columns(width, newWidth);
    const ResizeWeights rows(height, newHeight);
    std::vector<float> line(std::size_t(width) * 4);
    std::vector<std::uint8_t> newPixels(std::size_t(newWidth) * newHeight * 4);
    for (int y = 0; y < newHeight; ++y) {
        ShrinkRows(pixels, rows, y, line);
        ShrinkColumns(line, columns, &newPixels[std::size_t(newWidth) * y * 4]);
    }

    width = newWidth;
    height = newHeight;
    pixels = std::move(newPixels);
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
    auto decode = [bytes = std::move(bytes), newScale] { return DecodeForTexture(bytes, newScale); };
    decoding = std::make_shared<Decoding>(Decoding{RunOnThreadPool(std::move(decode))});
}

bool Texture::IsDecoded() const {
    return !decoding || decoding->bitmap.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Texture::AwaitDecoding() {
    if (!decoding) return;
    std::optional<Bitmap> decoded = decoding->bitmap.get();
    decoding = nullptr;

    const bool isComplete = decoded && decoded->width == ScaledLength(width, scale) &&
                            decoded->height == ScaledLength(height, scale);
    if (isComplete)
        bitmap = std::move(*decoded);
    else
        LogError(name + ": expected a complete image");
}

SpriteRef Sprite::FromTexture(TextureRef texture) {
    glm::vec2 size(texture->width, texture->height);
    std::string name = texture->name;
    return std::make_shared<Sprite>(Sprite{std::move(name), std::move(texture), {0, 0}, size});
}

void FieldTraits<TextureRef>::Read(const ContentNode& from, TextureRef& field, ReferenceResolver&) {
    if (from.Is(ContentNode::Kind::Null)) {
        field = nullptr;
        return;
    }
    field = Resources::Texture(from.Text());
    if (!field) from.FailExpecting("the path of an image instead of \"" + from.text + "\"");
}

void FieldTraits<SpriteRef>::Read(const ContentNode& from, SpriteRef& field, ReferenceResolver&) {
    if (from.Is(ContentNode::Kind::Null)) {
        field = nullptr;
        return;
    }
    field = Resources::Sprite(from.Text());
    if (!field) from.FailExpecting("the path of an image, or ATLAS/SPRITE, instead of \"" + from.text + "\"");
}

}  // namespace engine
