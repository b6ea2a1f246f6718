#include "game/social/FriendActions.h"

#include <algorithm>
#include <map>

#include "game/core/TextManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using enum MessageResultCode;

// Of an answer that is no success; nothing for one without words.
const char* WordsFor(MessageResultCode code) {
    static const std::map<MessageResultCode, const char*> keys = {
        {FRIEND_ALREADY_APPLIED, "FRIEND_ALREADY_APPLIED"},
        {FRIEND_ALREADY, "FRIEND_ALREADY"},
        {FRIEND_WAS_ALREADY, "FRIEND_ALREADY"},
        {FRIEND_PLAYER_FULL, "FRIEND_PLAYER_FULL"},
        {FRIEND_OTHER_FULL, "FRIEND_OTHER_FULL"},
        {FRIEND_REQUEST_ID_PLAYER, "FRIEND_SEARCH_MYSELF"},
        {FRIEND_REFUSED, "FRIEND_REFUSED"},
        {FRIEND_REQUEST_NOT_FOUND, "FRIEND_REQUEST_NOT_FIND"},
        {FRIEND_REFUSE_SUBMIT, "FRIEND_OUTSIDER_REQUEST_CANCEL"},
    };
    auto key = keys.find(code);
    return key == keys.end() ? nullptr : key->second;
}

// Asked again after a lost reply, the server may say by `doneBefore` that it has got through before.
template <class M>
engine::Answer<FriendActions::Reply> SendAndTell(std::shared_ptr<M> message, const char* done,
                                                 MessageResultCode doneBefore = Success, bool isTold = true) {
    {
        LoadingHold hold;
        co_await message->Send();
    }
    FriendActions::Reply reply{message->ReceiveData()};
    const char* words = reply && isTold ? done : nullptr;
    if constexpr (requires { message->IsResultCode; })
        if (!reply && message->IsSuccess) {
            const bool isDone = message->IsRepeated && message->IsResultCode == doneBefore;
            words = isDone ? done : WordsFor(message->IsResultCode);
            reply.isRefused = true;
        }
    if (words) co_await CommonDialog::Tell(TextManager::Instance().GetString(words));
    co_return reply;
}

}  // namespace

engine::Answer<FriendActions::Reply> FriendActions::Request(int userID) {
    Reply reply = co_await SendAndTell(MessageRequestFriend::New({.partner_user_id = userID}),
                                       "FRIEND_DIALOG_REQUEST_OK", FRIEND_ALREADY_APPLIED, false);
    if (!reply) co_return reply;
    reply.areFriends = std::ranges::any_of(reply.clubs->user_friends, [userID](const auto& club) {
        return club->user_id == userID &&
               club->friend_state == static_cast<int>(MessageGetFriends::StateType::Friends);
    });
    co_await CommonDialog::Tell(
        TextOf(reply.areFriends ? "FRIEND_DIALOG_ACCEPT_OK" : "FRIEND_DIALOG_REQUEST_OK"));
    co_return reply;
}

engine::Answer<FriendActions::Reply> FriendActions::Respond(int userID, ResponsType response) {
    return SendAndTell(MessageRespondFriendRequest::New(
                           {.partner_user_id = userID, .response_type = static_cast<int>(response)}),
                       response == ResponsType::Accept ? "FRIEND_DIALOG_ACCEPT_OK"
                       : response == ResponsType::Dany ? "FRIEND_DIALOG_DENY_OK"
                                                       : "FRIEND_DIALOG_CANCEL_OK",
                       response == ResponsType::Accept ? FRIEND_WAS_ALREADY : FRIEND_REQUEST_NOT_FOUND);
}

engine::Answer<FriendActions::Reply> FriendActions::Break(int userID) {
    return SendAndTell(MessageBreakFriendship::New({.partner_user_id = userID}), "FRIEND_DIALOG_RELEASE");
}

}  // namespace game
