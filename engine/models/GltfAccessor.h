#pragma once
#include <tiny_gltf.h>

#include <cstddef>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

namespace engine {

// Reads the values of a glTF accessor, whatever their component type. glTF uses a right-handed coordinate
// system and the engine a left-handed one, so positions, rotations and matrices are mirrored along the x
// axis.
class GltfAccessor {
public:
    // Throws std::out_of_range if the data extends beyond the end of the file, or if the elements have fewer
    // than `minComponents` components.
    GltfAccessor(const tinygltf::Model& file, int index, std::size_t minComponents);

    std::size_t Count() const { return count; }
    float At(std::size_t element, int component = 0) const;
    glm::vec3 Position(std::size_t element) const {
        return {-At(element, 0), At(element, 1), At(element, 2)};
    }
    glm::quat Rotation(std::size_t element) const {
        return {At(element, 3), At(element, 0), -At(element, 1), -At(element, 2)};
    }
    glm::mat4 Matrix(std::size_t element) const;

private:
    const unsigned char* start = nullptr;
    std::size_t count = 0, stride = 0, componentSize = 0;
    int componentType = 0;      // TINYGLTF_COMPONENT_TYPE_…
    bool isNormalized = false;  // integers represent fractions: 0 to 1 if unsigned, -1 to 1 if signed
};

}  // namespace engine
