/*
 * Describes the match, challenge, championship and tournament requests, with one template argument
 * per message class.
 */
#include "game/net/ChampionshipMessages.h"
#include "game/net/DescribeRequests.h"
#include "game/net/MatchMessages.h"

namespace game {

std::vector<RequestInfo> MatchRequests() {
    // A new request class must be added to such a list: if FindRequest returns null for a message,
    // Message::StartSend reports Message_Unknown and ends it as failed without contacting the
    // server.
    return DescribeRequests<MessageStartMatch, MessageFinishMatch, MessageGetGameResult, MessageReward,
                            MessageGetUserChallengeMode, MessageStartChallengeMatch,
                            MessageFinishChallengeMatch, MessageGetSeasonList, MessageJoinChampionship,
                            MessageGetGroupMatchList, MessageGetGroupMemberList, MessageGetGroupRanking,
                            MessageGetGroupResult, MessageGetTournamentList, MessageGetTournamentResult,
                            MessageGetTeamInfo, MessageChampionshipGetMatchInfo, MessageSetTeamOrder,
                            MessageReceiveMatchReward, MessageReceiveResultReward>();
}

}  // namespace game
