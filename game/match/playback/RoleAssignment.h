#pragma once
#include <array>
#include <vector>

namespace game {

// Assigns footballers to the roles of a match scene. Roles 0 to 10 attack, 11 to 21 defend; the last role of
// each side is the goalkeeper. Footballers are identified by their model index, from 0 to 35.
struct RoleAssignment {
    static constexpr int roleCount = 22, rolesPerSide = 11;

    struct Team {
        std::vector<int> onPitch;  // all outfield players on the pitch, in order of preference
        int keeper = 0;
        std::vector<int> mainFootballers;  // the footballers whom the match data lists for this scene
    };

    // Returns the model index for each role, or -1 if nobody plays the role. The main footballers get the
    // first roles that are used in the scene, followed by the others of the same side. Nobody gets two roles,
    // and goalkeepers only play in their own goal.
    static std::array<int, roleCount> Assign(Team attack, Team defense,
                                             const std::array<bool, roleCount>& isUsed);
};

}  // namespace game
