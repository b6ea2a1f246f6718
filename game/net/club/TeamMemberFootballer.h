#pragma once
#include <memory>
#include <vector>

#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPositionType.h"

namespace game {

struct MasterChallengeFootballer;
struct UserFootballer;

// A member of a squad: a player's footballer or one of a computer club.
class TeamMemberFootballer {
public:
    explicit TeamMemberFootballer(std::shared_ptr<UserFootballer> footballer);
    explicit TeamMemberFootballer(std::shared_ptr<MasterChallengeFootballer> footballer);

    int Id() const;  // in line-ups
    const FootballerMaster& GetSetFootballerMaster() const { return MasterFootballer; }
    int GetFootballerLevel() const;
    FootballerPositionType GetBasePosition() const;
    int GetTotalPower(int gridID) const;                // on that cell; on the bench nothing is corrected
    std::vector<int> GetFieldPlayerParameters() const;  // pas, dri, sho, cut, tkl, blk, vsn, men
    std::vector<int> GetGKParameters() const;           // sav, rsh, sep, jdg, rea

    // One of these is set.
    std::shared_ptr<UserFootballer> UserFootballerData;
    std::shared_ptr<MasterChallengeFootballer> ChallengeCPUFootballerData;

private:
    FootballerMaster MasterFootballer;
};

}  // namespace game
