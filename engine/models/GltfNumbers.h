#pragma once
#include <tiny_gltf.h>

#include <cstddef>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

namespace engine {

// The numbers of one list in a glTF file, whatever kind they are kept in. The format's space is right-handed:
// places, turns and matrices come with the sign of x changed, as the engine wants them.
class GltfNumbers {
public:
    // Throws std::out_of_range when the file ends before the list does, or an item has fewer parts than
    // needed.
    GltfNumbers(const tinygltf::Model& file, int list, std::size_t neededParts);

    std::size_t Count() const { return count; }
    float At(std::size_t item, int part = 0) const;
    glm::vec3 Place(std::size_t item) const { return {-At(item, 0), At(item, 1), At(item, 2)}; }
    glm::quat Turn(std::size_t item) const { return {At(item, 3), At(item, 0), -At(item, 1), -At(item, 2)}; }
    glm::mat4 Matrix(std::size_t item) const;

private:
    const unsigned char* start = nullptr;
    std::size_t count = 0, step = 0, partSize = 0;
    int kind = 0;
    bool isShare = false;  // whole numbers stand for 0 to 1
};

}  // namespace engine
