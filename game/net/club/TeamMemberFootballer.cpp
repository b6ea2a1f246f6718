/*
 * Gives both kinds of squad member one interface by forwarding each call to whichever of the two
 * pointers is set. The constructor decides the kind and looks up the card's master data once.
 */
#include "game/net/club/TeamMemberFootballer.h"

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/net/club/ChallengeTeams.h"
#include "game/net/club/UserFootballer.h"

namespace game {
namespace {

// Copies the values into a vector, so that both branches of a conditional expression have the same
// type.
template <class Values>
std::vector<int> ToVector(const Values& values) {
    return {values.begin(), values.end()};
}

}  // namespace

// The pointer must not be null. UserFootballerData is declared before MasterFootballer and so is
// initialized first; the lookup reads the member because the parameter has already been moved
// from.
TeamMemberFootballer::TeamMemberFootballer(std::shared_ptr<UserFootballer> footballer)
    : UserFootballerData(std::move(footballer)),
      MasterFootballer(FootballerDatabase::Get(UserFootballerData->footballer_id)) {}

TeamMemberFootballer::TeamMemberFootballer(std::shared_ptr<MasterChallengeFootballer> footballer)
    : ChallengeCPUFootballerData(std::move(footballer)),
      MasterFootballer(FootballerDatabase::Get(ChallengeCPUFootballerData->footballer_id)) {}

int TeamMemberFootballer::Id() const {
    return UserFootballerData ? UserFootballerData->id : ChallengeCPUFootballerData->id;
}

int TeamMemberFootballer::GetFootballerLevel() const {
    return UserFootballerData ? UserFootballerData->level : ChallengeCPUFootballerData->level;
}

FootballerPositionType TeamMemberFootballer::GetBasePosition() const {
    return FootballerDatabaseExtension::GetBasePosition(MasterFootballer);
}

// Callers pass a raw grid ID, which is converted here. Passing an already converted position would
// convert it twice.
int TeamMemberFootballer::GetTotalPower(int gridID) const {
    auto position = GridFromDetailPosition(gridID);
    return UserFootballerData ? UserFootballerData->GetTotalPower(position)
                              : ChallengeCPUFootballerData->GetTotalPower(position);
}

std::vector<int> TeamMemberFootballer::GetFieldPlayerParameters() const {
    return UserFootballerData ? ToVector(UserFootballerData->GetFieldPlayerParameters())
                              : ToVector(ChallengeCPUFootballerData->GetFieldPlayerParameters());
}
std::vector<int> TeamMemberFootballer::GetGKParameters() const {
    return UserFootballerData ? ToVector(UserFootballerData->GetGKPlayerParameters())
                              : ToVector(ChallengeCPUFootballerData->GetGKPlayerParameters());
}

}  // namespace game
