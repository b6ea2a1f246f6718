#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace game {

// Texture coordinates for the name on a shirt. Each cell of the name mesh shows one letter of a font atlas.
struct CreateUniformNameTexture {
    static constexpr int ShellNumPerChar = 4;  // vertices per cell

    // Returns the texture coordinates of the name mesh. There are two such meshes, for even and odd numbers
    // of letters. The name is centred and truncated to ten letters. Characters other than A to Z are left
    // blank.
    static std::vector<glm::vec2> GetNameMeshUVList(std::string name);
};

}  // namespace game
