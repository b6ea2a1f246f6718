#include "engine/models/GltfAccessor.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace engine {
namespace {

template <class T>
float Get(const unsigned char* from, float divisor) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return static_cast<float>(value) / divisor;
}

}  // namespace

GltfAccessor::GltfAccessor(const tinygltf::Model& file, int index, std::size_t minComponents) {
    const tinygltf::Accessor& accessor = file.accessors.at(static_cast<std::size_t>(index));
    const tinygltf::BufferView& view = file.bufferViews.at(static_cast<std::size_t>(accessor.bufferView));
    const auto& bytes = file.buffers.at(static_cast<std::size_t>(view.buffer)).data;
    count = accessor.count;
    stride = static_cast<std::size_t>(std::max(accessor.ByteStride(view), 0));
    type = accessor.componentType;
    componentSize =
        static_cast<std::size_t>(tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(type)));
    isNormalized = accessor.normalized;
    std::size_t from = view.byteOffset + accessor.byteOffset;
    std::size_t components =
        static_cast<std::size_t>(tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type)));
    if (count == 0 || stride == 0 || components < minComponents || count > bytes.size() ||
        from > bytes.size() || from + (count - 1) * stride + components * componentSize > bytes.size())
        throw std::out_of_range("the data of accessor " + std::to_string(index));
    start = bytes.data() + from;
}

float GltfAccessor::At(std::size_t element, int component) const {
    const unsigned char* from =
        start + element * stride + static_cast<std::size_t>(component) * componentSize;
    switch (type) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return Get<float>(from, 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return Get<std::uint8_t>(from, isNormalized ? 255.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return Get<std::uint16_t>(from, isNormalized ? 65535.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            return Get<std::uint32_t>(from, 1);
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return Get<std::int8_t>(from, isNormalized ? 127.0f : 1);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return Get<std::int16_t>(from, isNormalized ? 32767.0f : 1);
    }
    return 0;
}

glm::mat4 GltfAccessor::Matrix(std::size_t element) const {
    glm::mat4 matrix;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            matrix[column][row] =
                At(element, column * 4 + row) * ((column == 0) != (row == 0) ? -1.0f : 1.0f);
    return matrix;
}

}  // namespace engine
