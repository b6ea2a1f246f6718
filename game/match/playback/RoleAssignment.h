#pragma once
#include <array>
#include <vector>

namespace game {

// Assigns footballers to the roles of a match scene. Roles 0 to 10 attack, 11 to 21 defend; the last role of
// each side is the goalkeeper. Footballers are identified by their model index, from 0 to 35.
struct RoleAssignment {
    static constexpr int roleCount = 22, rolesPerSide = 11;

    struct Team {
        // All outfield players on the pitch. Roles are assigned in this order.
        std::vector<int> modelsOnPitch;
        int keeper = 0;
        // The footballers who are involved in the scene according to the match data. Roles are assigned to
        // them first.
        std::vector<int> mainFootballers;
    };

    // Returns the model index of the footballer in each role, or -1 if a side has too few footballers.
    // `isRoleUsed` contains true for the roles that the scene uses. They are assigned first.
    static std::array<int, roleCount> Assign(Team attack, Team defense,
                                             const std::array<bool, roleCount>& isRoleUsed);
};

}  // namespace game
