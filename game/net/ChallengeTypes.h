#pragma once

namespace game {

// Difficulty levels in challenge mode. `Difficulty` is the index of a tab on the challenge screen, and
// `ServerDifficulty` is the value in the server's data.
enum class Difficulty { Normal, Hard, Sp };
enum class ServerDifficulty { Normal = 1, Hard, Sp };
constexpr ServerDifficulty ToServerDifficulty(Difficulty difficulty) {
    return static_cast<ServerDifficulty>(static_cast<int>(difficulty) + 1);
}

// Progress of a stage or match in challenge mode. `ClearState` selects the icon on the challenge screen, and
// `ServerClearState` is the value in the server's data.
enum class ClearState { New, Cleared, Complete, Other };
enum class ServerClearState { New, Release, Cleared, Unopened };

constexpr int SpecialStageBaseId = 10001;  // ID of the first special stage

}  // namespace game
