#pragma once
#include <string>

namespace game::FBData {

// The player's social network account.
struct FBMyUser {
    std::string name;
    std::string id;  // never log it: anyone who knows it can log in as the player
};

}  // namespace game::FBData
