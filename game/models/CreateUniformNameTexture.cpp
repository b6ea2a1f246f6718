#include "game/models/CreateUniformNameTexture.h"

#include <array>
#include <optional>

#include "engine/text/TextLayout.h"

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

// Lower and upper edge of each row in the font atlas, in texture coordinates.
constexpr float rows[4][2] = {
    {0.745692f, 1.003145f}, {0.496274f, 0.753726f}, {0.246856f, 0.504308f}, {0, 0.254889f}};
constexpr int lettersPerRow = 8;

// Returns the position of a letter in the alphabet, counted from 0, or nothing if it isn't one from A to Z.
std::optional<int> AlphabetIndex(char32_t character) {
    if (character >= 'A' && character <= 'Z') return static_cast<int>(character - 'A');
    if (character >= 'a' && character <= 'z') return static_cast<int>(character - 'a');
    return std::nullopt;
}

// Returns the corners of a letter in the font atlas.
std::array<glm::vec2, CreateUniformNameTexture::ShellNumPerChar> CellOf(int letter) {
    constexpr float columnWidth = 0.125f, leftEdge = 0.0053065f, rightEdge = 0.1196935f;
    const float column = columnWidth * static_cast<float>(letter % lettersPerRow);
    const float left = column + leftEdge;
    const float right = column + rightEdge;
    const auto [bottom, top] = rows[letter / lettersPerRow];
    return {{{left, bottom}, {left, top}, {right, bottom}, {right, top}}};
}

}  // namespace

std::vector<glm::vec2> CreateUniformNameTexture::GetNameMeshUVList(const std::string& name) {
    std::u32string letters = engine::DecodeUtf8(name);
    if (letters.size() > maxLetters) letters.resize(maxLetters);
    const std::size_t cellCount = letters.size() % 2 == 0 ? evenCells : oddCells;
    std::vector<glm::vec2> uvs(cellCount * ShellNumPerChar, glm::vec2(0));

    for (std::size_t i = 0; i < letters.size(); ++i) {
        const std::optional<int> letter = AlphabetIndex(letters[i]);
        if (!letter) continue;
        const auto cell = CellOf(*letter);
        const std::size_t firstVertex = UVsBeginShellIndex[letters.size()][i];
        std::copy(cell.begin(), cell.end(), uvs.begin() + static_cast<long>(firstVertex));
    }
    return uvs;
}

}  // namespace game
