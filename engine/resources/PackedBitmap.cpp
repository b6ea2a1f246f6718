/*
 * Packs pixels into a file with a 16-byte header and reads them back. Open checks just the header
 * and keeps a view of the bytes, which must outlive the result; damage to the compressed pixels
 * shows up later, in Pixels.
 */
#include "engine/resources/PackedBitmap.h"

#include <zstd.h>

#include <cstring>

namespace engine {
namespace {

constexpr char signature[] = {'P', 'A', 'C', 'K', 'P', 'I', 'C', '1'};
// The signature takes bytes 0 to 7, the width 8 to 11 and the height 12 to 15.
constexpr std::size_t widthOffset = sizeof signature, heightOffset = widthOffset + 4;
constexpr std::size_t headerSize = heightOffset + 4;
constexpr int maxSide = 16384;
// Zstandard compression level; higher levels are several times slower, but save only a few percent.
constexpr int compressionLevel = 17;

}  // namespace

std::optional<PackedBitmap> PackedBitmap::Open(std::span<const std::uint8_t> bytes) {
    if (bytes.size() < headerSize || std::memcmp(bytes.data(), signature, sizeof signature) != 0)
        return std::nullopt;

    auto readNumber = [&](std::size_t offset) {
        // The bytes 0, 4, 0, 0 give 4 << 8 = 1024. A last byte of 128 or more makes the number
        // negative, which the check of the sides refuses.
        return bytes[offset] | bytes[offset + 1] << 8 | bytes[offset + 2] << 16 | bytes[offset + 3] << 24;
    };
    const PackedBitmap bitmap{
        .width = readNumber(widthOffset),
        .height = readNumber(heightOffset),
        .frame = bytes.subspan(headerSize),
    };
    auto isValidSide = [](int side) { return side > 0 && side <= maxSide; };
    if (!isValidSide(bitmap.width) || !isValidSide(bitmap.height)) return std::nullopt;
    return bitmap;
}

std::vector<std::uint8_t> PackedBitmap::Pixels() const {
    std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
    const std::size_t unpackedSize =
        ZSTD_decompress(pixels.data(), pixels.size(), frame.data(), frame.size());
    // Zstandard reports errors as huge sizes, so this comparison catches them as well as frames
    // with too few pixels.
    if (unpackedSize != pixels.size()) return {};
    return pixels;
}

std::vector<std::uint8_t> PackedBitmap::Pack(int width, int height, std::span<const std::uint8_t> pixels) {
    // Reserves room for the worst case; the unused end is cut off after compression.
    std::vector<std::uint8_t> file(headerSize + ZSTD_compressBound(pixels.size()));
    std::memcpy(file.data(), signature, sizeof signature);
    for (int i = 0; i < 4; ++i) {
        file[widthOffset + i] = static_cast<std::uint8_t>(width >> i * 8);
        file[heightOffset + i] = static_cast<std::uint8_t>(height >> i * 8);
    }

    const std::size_t frameSize = ZSTD_compress(&file[headerSize], file.size() - headerSize, pixels.data(),
                                                pixels.size(), compressionLevel);
    file.resize(headerSize + frameSize);
    return file;
}

}  // namespace engine
