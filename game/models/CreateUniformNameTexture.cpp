#include "game/models/CreateUniformNameTexture.h"

#include <array>

namespace game {
namespace {

constexpr std::size_t maxLetters = 10, evenCells = 10, oddCells = 9;

// For each name length, the index of each letter's first vertex in the name mesh.
const std::vector<std::size_t> UVsBeginShellIndex[maxLetters + 1] = {
    {},
    {20},
    {4, 20},
    {24, 20, 0},
    {8, 4, 20, 36},
    {28, 24, 20, 0, 12},
    {12, 8, 4, 20, 36, 32},
    {32, 28, 24, 20, 0, 12, 8},
    {16, 12, 8, 4, 20, 36, 32, 28},
    {16, 32, 28, 24, 20, 0, 12, 8, 4},
    {0, 16, 12, 8, 4, 20, 36, 32, 28, 24},
};

// Lower and upper edge of each row in the font atlas, in texture coordinates. A row contains eight letters.
constexpr float rows[4][2] = {
    {0.745692f, 1.003145f}, {0.496274f, 0.753726f}, {0.246856f, 0.504308f}, {0, 0.254889f}};

std::array<glm::vec2, CreateUniformNameTexture::ShellNumPerChar> CellOf(int letter) {
    const float column = 0.125f * static_cast<float>(letter % 8);
    const float left = column + 0.0053065f, right = column + 0.1196935f;
    const auto [bottom, top] = rows[letter / 8];
    return {{{left, bottom}, {left, top}, {right, bottom}, {right, top}}};
}

}  // namespace

std::vector<glm::vec2> CreateUniformNameTexture::GetNameMeshUVList(std::string name) {
    if (name.size() > maxLetters) name.resize(maxLetters);
    std::vector<glm::vec2> uvs((name.size() % 2 ? oddCells : evenCells) * ShellNumPerChar, glm::vec2(0));
    for (std::size_t i = 0; i < name.size(); ++i) {
        const int letter = (name[i] >= 'a' ? name[i] - 'a' : name[i] - 'A');
        if (letter < 0 || letter >= 26) continue;
        const auto cell = CellOf(letter);
        std::copy(cell.begin(), cell.end(),
                  uvs.begin() + static_cast<long>(UVsBeginShellIndex[name.size()][i]));
    }
    return uvs;
}

}  // namespace game
