#pragma once
#include <memory>
#include <vector>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

struct MasterChallengeFootballer;
struct UserFootballer;

// A member of a squad: one of a player's footballers, or one of a computer-controlled club's.
class TeamMemberFootballer {
public:
    explicit TeamMemberFootballer(std::shared_ptr<UserFootballer> footballer);
    explicit TeamMemberFootballer(std::shared_ptr<MasterChallengeFootballer> footballer);

    int Id() const;  // UserFootballer::id or, for a computer-controlled club, MasterChallengeFootballer::id
    const FootballerMaster& GetSetFootballerMaster() const { return MasterFootballer; }
    int GetFootballerLevel() const;
    FootballerPositionType GetBasePosition() const;
    // Returns the footballer's power in a cell of the formation grid. It depends on how well he plays in that
    // position.
    int GetTotalPower(int gridID) const;
    // Return the values of the abilities in fieldAbilities or keeperAbilities, in the same order.
    std::vector<int> GetFieldPlayerParameters() const;
    std::vector<int> GetGKParameters() const;

    // Exactly one of these pointers is set.
    std::shared_ptr<UserFootballer> UserFootballerData;
    std::shared_ptr<MasterChallengeFootballer> ChallengeCPUFootballerData;

private:
    FootballerMaster MasterFootballer;
};

}  // namespace game
