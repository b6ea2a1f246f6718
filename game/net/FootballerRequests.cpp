/*
 * Builds the catalogue entries for footballers, squads, gacha, presents and the shop by expanding
 * one list of request classes into DescribeRequest calls.
 */
#include "game/net/DescribeRequests.h"
#include "game/net/FootballerMessages.h"
#include "game/net/GachaMessages.h"
#include "game/net/ShopMessages.h"

namespace game {

std::vector<RequestInfo> FootballerRequests() {
    // The entries come out in the order of this list. A request class that is left out still
    // compiles but gets no entry from this function, so extend the list when adding a class to one
    // of the included message headers.
    return DescribeRequests<
        MessageUserGetUserFootballerList, MessageGetUserFootballerHistory, MessageSetLockStateUserFootballer,
        MessageSetUserFootballerNewFlag, MessageSetUserFootballerEquipment,
        MessageUserAssignUserFootballerParameters, MessageUserExecReinforce, MessageUserExecLimitBreak,
        MessageUserSellUserFootballer, MessageRecoverUserFootballerStamina, MessageUseFootballerItem,
        MessageUserGetUserTeam, MessageUserGetAllUserTeam, MessageUserAddUserTeam, MessageUserSaveUserTeam,
        MessageSetUserTeamMemberChange, MessageSetUserTeamTacticChange, MessageGetGachaList,
        MessageGetGachaDropInfo, MessageGetGachaMarquee, MessageGetUserGachaHistory, MessagePlayGacha,
        MessageItemGetPresentList, MessageItemGetPresent, MessageGetNewPresentNum, MessageUseUserItem,
        MessageShopGetItemShopList, MessageGetEventShopList, MessageShopBuyShopItem,
        MessageShopGetPremiumItemList, MessageShopPurchasePremiumItem, MessageShopPurchaseAtGooglePlay,
        MessageShopPurchaseAtAppStore>();
}

}  // namespace game
