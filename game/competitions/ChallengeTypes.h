#pragma once

namespace game {

// The tabs of the challenge; the server counts its difficulties from 1.
enum class Difficulty { Normal, Hard, Sp };
enum class ServerDifficulty { Normal = 1, Hard, Sp };

// How far a stage has come.
enum class ClearState { New, Cleared, Complete, Other };

}  // namespace game
