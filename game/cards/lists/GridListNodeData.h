#pragma once
#include <memory>

#include "engine/core/SceneObject.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/net/club/UserFootballer.h"

namespace game {

// An entry in a grid list: one of the player's footballers, or a card from the master table.
struct GridListNodeData {
    using OwnerPtr = engine::Ptr<engine::SceneObject>;

    std::shared_ptr<game::UserFootballer> UserFootballer;
    FootballerMaster FootballerMasterData;
    OwnerPtr OwnerObject;  // the list that created this entry
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;
    // For a footballer of the player's club, his total power at the position GridPositionType. For a card in
    // the museum, its total power at the maximum level.
    int TotalPower = 0;
    bool PossessionFlag = false;  // for the museum: true if the player has ever owned this footballer

    void InitializeForUserFootballer(std::shared_ptr<game::UserFootballer> userFootballer, OwnerPtr owner,
                                     FootballerGridPositionType positionType);
    void InitializeForFootballerMaster(const FootballerMaster& masterFootballer, bool possessionFlag,
                                       OwnerPtr owner, FootballerGridPositionType positionType);
};

}  // namespace game
