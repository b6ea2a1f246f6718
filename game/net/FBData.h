#pragma once
#include <string>

namespace game::FBData {

// The player's social network account.
struct FBMyUser {
    std::string name;
    std::string id;  // must not be logged: anyone who knows this ID can log in as the player
};

}  // namespace game::FBData
