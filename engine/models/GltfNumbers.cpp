/*
 * Gives single numbers of a glTF list as floats, straight from the buffer of the file, which must
 * stay alive and unchanged meanwhile. The constructor settles where the list starts and how far
 * apart its items and parts are, and throws unless all of it lies in the buffer. At and Matrix
 * rely on that and check no index themselves.
 */
#include "engine/models/GltfNumbers.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {
namespace {

template <class T>
float Get(const unsigned char* from, float one) {
    T value;
    // Copied byte by byte, since the address need not be aligned for T.
    std::memcpy(&value, from, sizeof value);
    return static_cast<float>(value) / one;
}

}  // namespace

GltfNumbers::GltfNumbers(const tinygltf::Model& file, int list, std::size_t neededParts) {
    // A missing reference, which tinygltf marks with -1, turns into a huge index here, so at()
    // throws std::out_of_range for it as well.
    const tinygltf::Accessor& accessor = file.accessors.at(static_cast<std::size_t>(list));
    const tinygltf::BufferView& view = file.bufferViews.at(static_cast<std::size_t>(accessor.bufferView));
    const auto& bytes = file.buffers.at(static_cast<std::size_t>(view.buffer)).data;
    count = accessor.count;
    step = static_cast<std::size_t>(std::max(accessor.ByteStride(view), 0));
    kind = accessor.componentType;
    partSize = static_cast<std::size_t>(tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(kind)));
    isShare = accessor.normalized;
    std::size_t from = view.byteOffset + accessor.byteOffset;
    std::size_t parts =
        static_cast<std::size_t>(tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type)));
    if (count == 0 || step == 0 || parts < neededParts || count > bytes.size() || from > bytes.size() ||
        from + (count - 1) * step + parts * partSize > bytes.size())
        throw std::out_of_range("a list that lies in the file");
    start = bytes.data() + from;
}

float GltfNumbers::At(std::size_t item, int part) const {
    // For floats with a step of 12, part 1 of item 2 lies 2 * 12 + 1 * 4 = 28 bytes after the
    // start.
    const unsigned char* from = start + item * step + static_cast<std::size_t>(part) * partSize;
    switch (kind) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return Get<float>(from, 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return Get<std::uint8_t>(from, isShare ? 255.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return Get<std::uint16_t>(from, isShare ? 65535.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            return Get<std::uint32_t>(from, 1);
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return Get<std::int8_t>(from, isShare ? 127.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return Get<std::int16_t>(from, isShare ? 32767.0f : 1);
    }
    return 0;
}

glm::mat4 GltfNumbers::Matrix(std::size_t item) const {
    glm::mat4 matrix;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            matrix[column][row] = At(item, column * 4 + row) * ((column == 0) != (row == 0) ? -1.0f : 1.0f);
    return matrix;
}

}  // namespace engine
