/*
 * Turns the raw bytes of a glTF accessor into floats, one component at a time. The constructor
 * follows the indices from accessor to view to buffer and checks once that the whole range lies in
 * the buffer. At then only computes an address and converts, so callers must keep the element
 * below Count() and the component within the element. The bytes are not copied: the
 * tinygltf::Model has to outlive this object with its buffers unchanged.
 */
#include "engine/models/GltfAccessor.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {
namespace {

template <class T>
float ReadComponent(const unsigned char* bytes, float divisor) {
    T component;
    std::memcpy(&component, bytes, sizeof component);
    return static_cast<float>(component) / divisor;
}

}  // namespace

GltfAccessor::GltfAccessor(const tinygltf::Model& file, int index, std::size_t minComponents) {
    const tinygltf::Accessor& accessor = file.accessors.at(static_cast<std::size_t>(index));
    const tinygltf::BufferView& view = file.bufferViews.at(static_cast<std::size_t>(accessor.bufferView));
    const auto& bytes = file.buffers.at(static_cast<std::size_t>(view.buffer)).data;
    count = accessor.count;
    stride = static_cast<std::size_t>(std::max(accessor.ByteStride(view), 0));
    componentType = accessor.componentType;
    componentSize = static_cast<std::size_t>(
        tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(componentType)));
    isNormalized = accessor.normalized;

    const auto componentCount =
        static_cast<std::size_t>(tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type)));
    const std::size_t offset = view.byteOffset + accessor.byteOffset;
    auto isWithinFile = [&] {
        // The first two conditions prevent an overflow in the calculation of the end.
        return count <= bytes.size() && offset <= bytes.size() &&
               offset + (count - 1) * stride + componentCount * componentSize <= bytes.size();
    };
    // Zero elements are ruled out first, because count - 1 would wrap around. Example: 3 elements
    // of 12 bytes with stride 16 at offset 8 end at 8 + 2 * 16 + 12 = 52, as the last one needs no
    // padding after it.
    if (count == 0 || stride == 0 || componentCount < minComponents || !isWithinFile())
        throw std::out_of_range("the data of accessor " + std::to_string(index));
    start = bytes.data() + offset;
}

float GltfAccessor::At(std::size_t element, int component) const {
    const unsigned char* bytes =
        start + element * stride + static_cast<std::size_t>(component) * componentSize;
    // Normalized integers are divided by the largest value of their type: an unsigned byte of 51
    // becomes 51 / 255 = 0.2.
    switch (componentType) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return ReadComponent<float>(bytes, 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return ReadComponent<std::uint8_t>(bytes, isNormalized ? 255.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return ReadComponent<std::uint16_t>(bytes, isNormalized ? 65535.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            return ReadComponent<std::uint32_t>(bytes, 1);
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return ReadComponent<std::int8_t>(bytes, isNormalized ? 127.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return ReadComponent<std::int16_t>(bytes, isNormalized ? 32767.0f : 1);
    }
    return 0;
}

glm::mat4 GltfAccessor::Matrix(std::size_t element) const {
    glm::mat4 matrix;
    for (int column = 0; column < 4; ++column) {
        for (int row = 0; row < 4; ++row) {
            // The x translation (column 3, row 0) changes its sign, but column 0, row 0 would be
            // negated twice and so stays as it is.
            const bool isMirrored = (column == 0) != (row == 0);  // either the input or the output is x
            const float value = At(element, column * 4 + row);
            matrix[column][row] = isMirrored ? -value : value;
        }
    }
    return matrix;
}

}  // namespace engine
