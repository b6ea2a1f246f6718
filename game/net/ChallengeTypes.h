#pragma once

namespace game {

// The tabs of the challenge; the server counts its difficulties from 1.
enum class Difficulty { Normal, Hard, Sp };
enum class ServerDifficulty { Normal = 1, Hard, Sp };
constexpr ServerDifficulty ToServer(Difficulty tab) {
    return static_cast<ServerDifficulty>(static_cast<int>(tab) + 1);
}

// How far a stage or a match has come, as a mark tells it, and as the server does.
enum class ClearState { New, Cleared, Complete, Other };
enum class ServerClearState { New, Release, Cleared, Unopened };

constexpr int SpecialStageBaseId = 10001;  // the first of the special stages

}  // namespace game
