#pragma once
#include <memory>

#include "engine/core/SceneObject.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// One entry of a grid list of footballers: one of the player's, or a card of the master table.
struct GridListNodeData {
    using OwnerPtr = engine::Ptr<engine::SceneObject>;

    std::shared_ptr<game::UserFootballer> UserFootballer;
    FootballerMaster FootballerMasterData;
    OwnerPtr OwnerObject;  // the list that made it
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;
    int TotalPower = 0;           // on that place
    bool PossessionFlag = false;  // in the museum: the player has had this footballer

    void InitializeForUserFootballer(std::shared_ptr<game::UserFootballer> userFootballer, OwnerPtr owner,
                                     FootballerGridPositionType positionType);
    void InitializeForFootballerMaster(const FootballerMaster& masterFootballer, bool possessionFlag,
                                       OwnerPtr owner, FootballerGridPositionType positionType);
};

}  // namespace game
