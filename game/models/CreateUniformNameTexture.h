#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace game {

// Shows a name by single letters of an atlas, one for each cell of a shirt's name mesh.
struct CreateUniformNameTexture {
    static constexpr int ShellNumPerChar = 4;  // corners of a cell

    // The texture coordinates of the mesh for names with as many letters, even or odd: the name in its
    // middle, at most ten letters of it. Whatever is no letter from A to Z leaves its cell empty.
    static std::vector<glm::vec2> GetNameMeshUVList(std::string name);
};

}  // namespace game
