/*
 * Writes and reads pictures as a short header followed by compressed pixels. Open unpacks nothing
 * and its result points into the caller's bytes, so these must stay in memory until Pixels has
 * run.
 */
#include "engine/resources/PackedPicture.h"

#include <zstd.h>

#include <cstring>

namespace engine {
namespace {

constexpr char word[] = {'P', 'A', 'C', 'K', 'P', 'I', 'C', '1'};
constexpr std::size_t headerSize = sizeof word + 8;
constexpr int longestSide = 16384;
constexpr int packingLevel = 17;  // the next ones take several times as long for a few percent

}  // namespace

std::optional<PackedPicture> PackedPicture::Open(std::span<const std::uint8_t> bytes) {
    // The length is tested first, because the comparison and both numbers read the header without
    // further checks.
    if (bytes.size() < headerSize || std::memcmp(bytes.data(), word, sizeof word) != 0) return std::nullopt;
    auto number = [&](std::size_t at) {
        return bytes[at] | bytes[at + 1] << 8 | bytes[at + 2] << 16 | bytes[at + 3] << 24;
    };
    PackedPicture picture{number(sizeof word), number(sizeof word + 4), bytes.subspan(headerSize)};
    // The limit also bounds the memory for the pixels: 16384 * 16384 * 4 bytes is 1 GiB.
    auto isSound = [](int side) { return side > 0 && side <= longestSide; };
    if (!isSound(picture.width) || !isSound(picture.height)) return std::nullopt;
    return picture;
}

std::vector<std::uint8_t> PackedPicture::Pixels() const {
    std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
    if (ZSTD_decompress(pixels.data(), pixels.size(), frame.data(), frame.size()) != pixels.size()) return {};
    return pixels;
}

std::vector<std::uint8_t> PackedPicture::Pack(int width, int height, std::span<const std::uint8_t> pixels) {
    std::vector<std::uint8_t> file(headerSize + ZSTD_compressBound(pixels.size()));
    std::memcpy(file.data(), word, sizeof word);
    for (int i = 0; i < 4; ++i) {
        // Shifts by 0, 8, 16 and 24 bits put the lowest byte first: a width of 1000 becomes 232,
        // 3, 0, 0.
        file[sizeof word + i] = static_cast<std::uint8_t>(width >> i * 8);
        file[sizeof word + 4 + i] = static_cast<std::uint8_t>(height >> i * 8);
    }
    file.resize(headerSize + ZSTD_compress(&file[headerSize], file.size() - headerSize, pixels.data(),
                                           pixels.size(), packingLevel));
    return file;
}

}  // namespace engine
