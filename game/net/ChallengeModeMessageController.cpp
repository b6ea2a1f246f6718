/*
 * Plays a challenge match as a chain of server requests: start, a reload of the challenge
 * progress, then finish. StartApi takes the status ID and transaction ID from the start reply and
 * hands them to FinishApi, which obtains the match and stores the player's new data in the shared
 * UserDataManager. A null reply to the start or finish request ends the chain with a null result.
 */
#include "game/net/ChallengeModeMessageController.h"

#include "game/net/club/UserDataManager.h"

namespace game {

using Controller = ChallengeModeMessageController;

engine::Task<Controller::UserReply> Controller::GetUserApi() {
    auto message = MessageGetUserChallengeMode::New();
    co_await message->Send();
    co_return message->ReceiveData();
}

engine::Task<std::shared_ptr<Controller::PlayedMatch>> Controller::StartApi(int challengeMatchID,
                                                                            int teamSetID) {
    auto message =
        MessageStartChallengeMatch::New({.challenge_match_id = challengeMatchID, .team_set_id = teamSetID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return nullptr;

    auto reload = MessageGetUserChallengeMode::New();
    reload->SetMode(RequestMode::Silent);  // its reply isn't used, so the match continues even if it fails
    co_await reload->Send();

    // The points from the start reply are stored before FinishApi runs, so they are kept even if
    // finishing fails. If it succeeds, the points in its own reply are stored after these.
    UserDataManager::Instance()->UpdataUserPoint(reply->user_point, false);
    co_return co_await FinishApi(reply->user_challenge_status_id, reply->transaction_id);
}

// Fetches the simulated match and its rewards, and updates the player's data.
engine::Task<std::shared_ptr<Controller::PlayedMatch>> Controller::FinishApi(int challengeStatusID,
                                                                             Text transactionID) {
    auto message = MessageFinishChallengeMatch::New(
        {.user_challenge_status_id = challengeStatusID, .transaction_id = transactionID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    // Leaves before the player's data is touched, so after a failed finish only the points stored
    // by StartApi have changed.
    if (!reply) co_return nullptr;

    auto user = UserDataManager::Instance();
    user->UpdataUserData(reply->user);
    user->UpdataUserItemList(reply->user_items);
    user->UpdataUserPoint(reply->user_point, true);

    auto match = std::make_shared<PlayedMatch>();
    match->MathData = MatchApiReceiveData::MatchCommonData::From(*reply);
    match->ObtainedRewardDatas = reply->obtained_rewards;
    co_return match;
}

}  // namespace game
