#pragma once

namespace game {

// Difficulties, one for each tab of the challenge screen. The server's values start at 1.
enum class Difficulty { Normal, Hard, Sp };
enum class ServerDifficulty { Normal = 1, Hard, Sp };
constexpr ServerDifficulty ToServer(Difficulty tab) {
    return static_cast<ServerDifficulty>(static_cast<int>(tab) + 1);
}

// Progress of a stage or match. ClearState selects the icon on the screen, ServerClearState is the server's
// value.
enum class ClearState { New, Cleared, Complete, Other };
enum class ServerClearState { New, Release, Cleared, Unopened };

constexpr int SpecialStageBaseId = 10001;  // ID of the first special stage

}  // namespace game
