#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

// The image format (.picture) of the textures that ship with the client. The files are smaller than PNG files
// and decoded many times faster. A file consists of the signature "PACKPIC1", width and height (32-bit
// little-endian), and a Zstandard frame with the pixels (premultiplied RGBA, 8 bits per channel, top row
// first).
struct PackedBitmap {
    int width, height;
    std::span<const std::uint8_t> frame;  // the compressed pixels

    // Returns std::nullopt if `bytes` isn't a packed bitmap.
    static std::optional<PackedBitmap> Open(std::span<const std::uint8_t> bytes);
    std::vector<std::uint8_t> Pixels() const;  // empty if the data is corrupt

    static std::vector<std::uint8_t> Pack(int width, int height, std::span<const std::uint8_t> pixels);
};

}  // namespace engine
