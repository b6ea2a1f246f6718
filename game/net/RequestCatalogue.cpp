#include "game/net/RequestCatalogue.h"

#include <algorithm>

#include "game/net/AccountMessages.h"
#include "game/net/ChampionshipMessages.h"
#include "game/net/FootballerMessages.h"
#include "game/net/FriendMessages.h"
#include "game/net/GachaMessages.h"
#include "game/net/MatchMessages.h"
#include "game/net/ProfileMessages.h"
#include "game/net/RecordType.h"
#include "game/net/ShopMessages.h"

// The descriptions of all records are made in this one file.
namespace game {
namespace {

template <class M>
RequestInfo Describe() {
    constexpr std::string_view url = M::URL, head = "//{0}/{1}/";
    static_assert(url.starts_with(head));
    RequestInfo info{TypeName<M>(), url, url.substr(head.size()), nullptr, nullptr, typeid(M)};
    if constexpr (requires { typename M::MessageSendData; })
        info.send = &RecordTypeOf<typename M::MessageSendData>();
    if constexpr (requires { typename M::MessageReceiveData; })
        info.receive = &RecordTypeOf<typename M::MessageReceiveData>();
    return info;
}

template <class... Messages>
std::vector<RequestInfo> DescribeAll() {
    std::vector<RequestInfo> infos = {Describe<Messages>()...};
    std::sort(infos.begin(), infos.end(), [](auto& a, auto& b) { return a.path < b.path; });
    return infos;
}

}  // namespace

std::span<const RequestInfo> AllRequests() {
    static const std::vector<RequestInfo> all = DescribeAll<
        MessageGetServerInfo, MessageGetMasterVersion, MessageGetMasterData, MessageUserLogin,
        MessageUserRegisterUser, MessageUserRegisterFacebook, MessageUserChangeUser, MessageSetUserChangePass,
        MessageUserGetUser, MessageUserGetUserPoint, MessageUserGetUserItem, MessageUserRecoverUserVitality,
        MessageAddInventory, MessageSetUserInitTutorial, MessageSetUserTutorial,
        MessageFinishUserInitTutorial, MessageUserGetUserProfile, MessageUserGetUserProfileList,
        MessageGetChampionshipProfileList, MessageChangeUserEmblem, MessageChangeUserUniform,
        MessageChangeUserMessage, MessageGetHomeInfo, MessageGetUserMissions, MessageReceiveMissionReward,
        MessageGetWebviewLink, MessageUserGetUserFootballerList, MessageGetUserFootballerHistory,
        MessageSetLockStateUserFootballer, MessageSetUserFootballerNewFlag, MessageSetUserFootballerEquipment,
        MessageUserAssignUserFootballerParameters, MessageUserExecReinforce, MessageUserExecLimitBreak,
        MessageUserSellUserFootballer, MessageRecoverUserFootballerStamina, MessageUseFootballerItem,
        MessageUserGetUserTeam, MessageUserGetAllUserTeam, MessageUserAddUserTeam, MessageUserSaveUserTeam,
        MessageSetUserTeamMemberChange, MessageSetUserTeamTacticChange, MessageStartMatch, MessageFinishMatch,
        MessageGetGameResult, MessageReward, MessageGetUserChallengeMode, MessageStartChallengeMatch,
        MessageFinishChallengeMatch, MessageGetSeasonList, MessageJoinChampionship, MessageGetGroupMatchList,
        MessageGetGroupMemberList, MessageGetGroupRanking, MessageGetGroupResult, MessageGetTournamentList,
        MessageGetTournamentResult, MessageGetTeamInfo, MessageChampionshipGetMatchInfo, MessageSetTeamOrder,
        MessageReceiveMatchReward, MessageReceiveResultReward, MessageGetFriends, MessageGetFriendRequests,
        MessageRequestFriend, MessageRespondFriendRequest, MessageBreakFriendship, MessageSearchUser,
        MessageGetGachaList, MessageGetGachaDropInfo, MessageGetGachaMarquee, MessageGetUserGachaHistory,
        MessagePlayGacha, MessageItemGetPresentList, MessageItemGetPresent, MessageGetNewPresentNum,
        MessageUseUserItem, MessageShopGetItemShopList, MessageGetEventShopList, MessageShopBuyShopItem,
        MessageShopGetPremiumItemList, MessageShopPurchasePremiumItem, MessageShopPurchaseAtGooglePlay,
        MessageShopPurchaseAtAppStore>();
    return all;
}

const RequestInfo* FindRequest(std::string_view path) {
    auto all = AllRequests();
    auto found = std::find_if(all.begin(), all.end(), [&](auto& info) { return info.path == path; });
    return found == all.end() ? nullptr : &*found;
}

const RequestInfo* FindRequest(const Message& message) {
    auto all = AllRequests();
    auto found =
        std::find_if(all.begin(), all.end(), [&](auto& info) { return info.type == typeid(message); });
    return found == all.end() ? nullptr : &*found;
}

}  // namespace game
