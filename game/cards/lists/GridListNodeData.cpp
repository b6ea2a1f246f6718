/*
 * Fills a list entry from one of two sources and computes the total power once, so that it is
 * stored with the entry. A player's footballer is rated at the given position, a master card at
 * its maximum level.
 */
#include "game/cards/lists/GridListNodeData.h"

#include "game/masterdata/footballer/FootballerDatabaseExtension.h"

namespace game {

void GridListNodeData::InitializeForUserFootballer(std::shared_ptr<game::UserFootballer> userFootballer,
                                                   OwnerPtr owner, FootballerGridPositionType positionType) {
    UserFootballer = std::move(userFootballer);
    // Reads the member, because the parameter is empty after the move.
    FootballerMasterData = FootballerDatabase::Get(UserFootballer->footballer_id);
    OwnerObject = std::move(owner);
    GridPositionType = positionType;
    TotalPower = UserFootballer->GetTotalPower(positionType);
}

void GridListNodeData::InitializeForFootballerMaster(const FootballerMaster& masterFootballer,
                                                     bool possessionFlag, OwnerPtr owner,
                                                     FootballerGridPositionType positionType) {
    FootballerMasterData = masterFootballer;
    OwnerObject = std::move(owner);
    // The position is only stored here; the total power below doesn't depend on it.
    GridPositionType = positionType;
    PossessionFlag = possessionFlag;
    int level = FootballerDatabaseExtension::GetLevelMax(masterFootballer);
    TotalPower = FootballerDatabaseExtension::GetTotalPower(masterFootballer, level);
}

}  // namespace game
