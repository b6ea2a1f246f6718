#pragma once
#include <string>

namespace game::FBData {

// The player as the social network knows him.
struct FBMyUser {
    std::string name;
    std::string id;  // never log it: it logs the player in
};

}  // namespace game::FBData
