#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

// The form in which pictures ship with the client: decoded many times faster than PNG, and smaller. The
// pixels are four bytes each (red, green, blue, alpha), the top row first, the colours multiplied by their
// opacity. The file: "PACKPIC1", width and height (four bytes each, lowest first), then the pixels as one
// frame of Zstandard.
struct PackedPicture {
    int width, height;
    std::span<const std::uint8_t> frame;

    // Nothing when the bytes are no such picture.
    static std::optional<PackedPicture> Open(std::span<const std::uint8_t> bytes);
    std::vector<std::uint8_t> Pixels() const;  // empty when they are damaged

    static std::vector<std::uint8_t> Pack(int width, int height, std::span<const std::uint8_t> pixels);
};

}  // namespace engine
