#pragma once
#include <array>
#include <vector>

namespace game {

// Who plays which place of a scene. Places 0 to 10 attack, 11 to 21 defend; the last of each side is its
// keeper. Footballers are models of the stage: 0 to 35.
struct SceneCast {
    static constexpr int places = 22, side = 11;

    struct Team {
        std::vector<int> onPitch;  // in the order in which they are taken, without the keeper
        int keeper = 0;
        std::vector<int> named;  // whom the match names for this scene, in that order
    };

    // Named men take the first places that the scene uses, everybody else the next free man of his own side:
    // each is there once, and keepers stand in their own goals only.
    static std::array<int, places> Choose(Team attack, Team defense, const std::array<bool, places>& isUsed);
};

}  // namespace game
