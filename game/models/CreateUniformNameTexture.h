#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

namespace game {

// Calculates the texture coordinates for the name on a shirt. Each cell of the name mesh shows one letter of
// a font atlas.
struct CreateUniformNameTexture {
    static constexpr int ShellNumPerChar = 4;  // number of vertices per letter

    // Returns the texture coordinates for all vertices of the name mesh. The mesh has ten cells for names
    // with an even number of letters, and nine for an odd number, so that the name can be centred. Names are
    // truncated to ten letters. Characters other than A to Z are left blank.
    static std::vector<glm::vec2> GetNameMeshUVList(const std::string& name);
};

}  // namespace game
