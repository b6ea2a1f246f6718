/*
 * Lists the account, profile and friend requests with their descriptions. DescribeRequests gets
 * them as template arguments, so the caller needs no request objects.
 */
#include "game/net/AccountMessages.h"
#include "game/net/DescribeRequests.h"
#include "game/net/FriendMessages.h"
#include "game/net/ProfileMessages.h"

namespace game {

std::vector<RequestInfo> AccountRequests() {
    // Nothing enters this list by itself. A new request must be added here by hand, or it will be
    // missing from the result, although it compiles and can be sent.
    return DescribeRequests<
        MessageGetServerInfo, MessageGetMasterVersion, MessageGetMasterData, MessageUserLogin,
        MessageUserRegisterUser, MessageUserRegisterFacebook, MessageUserChangeUser, MessageSetUserChangePass,
        MessageUserGetUser, MessageUserGetUserPoint, MessageUserGetUserItem, MessageUserRecoverUserVitality,
        MessageAddInventory, MessageSetUserInitTutorial, MessageSetUserTutorial,
        MessageFinishUserInitTutorial, MessageUserGetUserProfile, MessageUserGetUserProfileList,
        MessageGetChampionshipProfileList, MessageChangeUserEmblem, MessageChangeUserUniform,
        MessageChangeUserMessage, MessageGetHomeInfo, MessageGetUserMissions, MessageReceiveMissionReward,
        MessageGetWebviewLink, MessageGetFriends, MessageGetFriendRequests, MessageRequestFriend,
        MessageRespondFriendRequest, MessageBreakFriendship, MessageSearchUser>();
}

}  // namespace game
