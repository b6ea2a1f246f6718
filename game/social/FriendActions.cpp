#include "game/social/FriendActions.h"

#include <algorithm>
#include <map>

#include "game/core/TextManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using enum MessageResultCode;

// Returns the text key of the message that explains why the server refused a request, or null if there is
// none.
const char* TextKeyFor(MessageResultCode code) {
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

// Sends a request and displays the result. If a retry is refused with the code `repeatedSuccess`, the first
// attempt succeeded but its reply was lost, so the result is displayed as a success.
template <class M>
engine::Task<FriendActions::Reply> SendAndShowResult(std::shared_ptr<M> message, const char* successKey,
                                                     MessageResultCode repeatedSuccess = Success,
                                                     bool showsSuccess = true) {
    {
        LoadingScope loading;
        co_await message->Send();
    }
    FriendActions::Reply reply{message->ReceiveData()};
    const char* textKey = reply && showsSuccess ? successKey : nullptr;
    if constexpr (requires { message->IsResultCode; })
        if (!reply && message->IsSuccess) {
            const bool isDone = message->IsRetry && message->IsResultCode == repeatedSuccess;
            textKey = isDone ? successKey : TextKeyFor(message->IsResultCode);
            reply.isRefused = true;
        }
    if (textKey) co_await CommonDialog::ShowMessage(TextManager::Instance().GetString(textKey));
    co_return reply;
}

}  // namespace

engine::Task<FriendActions::Reply> FriendActions::Request(int userID) {
    Reply reply = co_await SendAndShowResult(MessageRequestFriend::New({.partner_user_id = userID}),
                                             "FRIEND_DIALOG_REQUEST_OK", FRIEND_ALREADY_APPLIED, false);
    if (!reply) co_return reply;
    reply.areFriends = std::ranges::any_of(reply.clubs->user_friends, [userID](const auto& club) {
        return club->user_id == userID &&
               club->friend_state == static_cast<int>(MessageGetFriends::StateType::Friends);
    });
    co_await CommonDialog::ShowMessage(
        TextOf(reply.areFriends ? "FRIEND_DIALOG_ACCEPT_OK" : "FRIEND_DIALOG_REQUEST_OK"));
    co_return reply;
}

engine::Task<FriendActions::Reply> FriendActions::Respond(int userID, ResponsType response) {
    return SendAndShowResult(MessageRespondFriendRequest::New(
                                 {.partner_user_id = userID, .response_type = static_cast<int>(response)}),
                             response == ResponsType::Accept ? "FRIEND_DIALOG_ACCEPT_OK"
                             : response == ResponsType::Dany ? "FRIEND_DIALOG_DENY_OK"
                                                             : "FRIEND_DIALOG_CANCEL_OK",
                             response == ResponsType::Accept ? FRIEND_WAS_ALREADY : FRIEND_REQUEST_NOT_FOUND);
}

engine::Task<FriendActions::Reply> FriendActions::Break(int userID) {
    return SendAndShowResult(MessageBreakFriendship::New({.partner_user_id = userID}),
                             "FRIEND_DIALOG_RELEASE");
}

}  // namespace game
