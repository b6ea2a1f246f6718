#pragma once
#include <memory>

#include "engine/core/SceneObject.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/PlayerRecords.h"
#include "game/net/UserFootballer.h"

namespace game {

// One entry of a grid list: a footballer of the player's, a card of the master table, or an item.
struct GridListNodeData {
    using OwnerPtr = engine::Ptr<engine::SceneObject>;

    std::shared_ptr<game::UserFootballer> UserFootballer;
    FootballerMaster FootballerMasterData;
    OwnerPtr OwnerObject;  // the list that made it
    FootballerGridPositionType GridPositionType = FootballerGridPositionType::None;
    int TotalPower = 0;           // on that place
    bool PossessionFlag = false;  // in the museum: the player has had this footballer
    std::shared_ptr<game::UserItem> UserItem;
    ItemMaster ItemMasterData;

    void InitializeForUserFootballer(std::shared_ptr<game::UserFootballer> userFootballer, OwnerPtr owner,
                                     FootballerGridPositionType positionType);
    void InitializeForUserItem(std::shared_ptr<game::UserItem> userItem, OwnerPtr owner,
                               FootballerGridPositionType positionType);
    void InitializeForEmblem(std::shared_ptr<game::UserItem> userItem, OwnerPtr owner,
                             FootballerGridPositionType positionType) {
        InitializeForUserItem(std::move(userItem), std::move(owner), positionType);
    }
    void InitializeForUniform(std::shared_ptr<game::UserItem> userItem, OwnerPtr owner,
                              FootballerGridPositionType positionType) {
        InitializeForUserItem(std::move(userItem), std::move(owner), positionType);
    }
    void InitializeForFootballerMaster(const FootballerMaster& masterFootballer, bool possessionFlag,
                                       OwnerPtr owner, FootballerGridPositionType positionType);
    void UpdataUserFootballer(std::shared_ptr<game::UserFootballer> footballer) {
        UserFootballer = std::move(footballer);
    }
};

}  // namespace game
