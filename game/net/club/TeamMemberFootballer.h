#pragma once
#include <memory>
#include <vector>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

struct MasterChallengeFootballer;
struct UserFootballer;

// A member of a squad: a footballer of a player or of a computer-controlled club.
class TeamMemberFootballer {
public:
    explicit TeamMemberFootballer(std::shared_ptr<UserFootballer> footballer);
    explicit TeamMemberFootballer(std::shared_ptr<MasterChallengeFootballer> footballer);

    int Id() const;  // UserFootballer::id or MasterChallengeFootballer::id
    const FootballerMaster& GetSetFootballerMaster() const { return MasterFootballer; }
    int GetFootballerLevel() const;
    FootballerPositionType GetBasePosition() const;
    // Returns the power in a cell of the formation grid. Positions on the bench don't affect the power.
    int GetTotalPower(int gridID) const;
    std::vector<int> GetFieldPlayerParameters() const;  // pas, dri, sho, cut, tkl, blk, vsn, men
    std::vector<int> GetGKParameters() const;           // sav, rsh, sep, jdg, rea

    // Exactly one of these pointers is set.
    std::shared_ptr<UserFootballer> UserFootballerData;
    std::shared_ptr<MasterChallengeFootballer> ChallengeCPUFootballerData;

private:
    FootballerMaster MasterFootballer;
};

}  // namespace game
