/*
 * Sends friend requests to the server and turns each outcome into a Reply and, where there is
 * something to tell, a dialog. The public functions build a message, pass it to SendFriendRequest
 * and then branch on the result: success, refusal or failure. Request and Respond pass refusals to
 * ShowRefusal, which also recognises a retry whose first attempt had already worked. A plain
 * failure returns to the caller without a dialog from here.
 */
#include "game/social/FriendActions.h"

#include <algorithm>
#include <map>

#include "game/core/TextManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using enum MessageResultCode;

// Returns the message that explains why the server refused a request. It is empty if the request was invalid.
std::string TextFor(MessageResultCode code) {
    // Several codes can share a text: FRIEND_ALREADY and FRIEND_WAS_ALREADY both use the key
    // FRIEND_ALREADY. A code without an entry gives an empty string, so a new refusal code needs
    // an entry here to be explained to the player.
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
    return key == keys.end() ? "" : TextOf(key->second);
}

template <class M>
engine::Task<FriendActions::Reply> SendFriendRequest(std::shared_ptr<M> message) {
    // Ends with this function, so the loading state is over before a caller opens its result
    // dialog.
    LoadingScope loading;
    co_await message->Send();
    // There are three outcomes. With data, the reply converts to true. Without data but with
    // IsSuccess, the server answered and refused, so isRefused is set. Without either, the request
    // failed and both are false.
    FriendActions::Reply reply{.clubs = message->ReceiveData()};
    // Requests without IsResultCode treat a refusal as an error.
    if constexpr (requires { message->IsResultCode; }) reply.isRefused = !reply && message->IsSuccess;
    co_return reply;
}

// Displays a message. Returns true if the player closes it with OK.
engine::Task<bool> ShowResult(std::string text) { co_return co_await CommonDialog::GenerateOK(text)->Ask(); }

// Displays the reason why the server has refused a request. If a retry is refused with the code
// `repeatedSuccess`, the first attempt succeeded but its reply was lost, so displays the success message.
template <class M>
engine::Task<FriendActions::Reply> ShowRefusal(FriendActions::Reply reply, std::shared_ptr<M> message,
                                               MessageResultCode repeatedSuccess, const char* successKey) {
    // If a friend request arrived but its reply was lost, the retry is refused with
    // FRIEND_ALREADY_APPLIED and the player sees the success text. The same code on a first
    // attempt shows the refusal text. `clubs` stays null in both cases, so callers have to check
    // wasReplyLost besides converting the reply to bool.
    reply.wasReplyLost = message->IsRetry && message->IsResultCode == repeatedSuccess;
    reply.isConfirmed =
        co_await ShowResult(reply.wasReplyLost ? TextOf(successKey) : TextFor(message->IsResultCode));
    co_return reply;
}

// Any response other than Accept or Dany is treated as the cancellation of a request that the
// player's club had sent.
const char* SuccessKeyFor(FriendActions::ResponsType response) {
    switch (response) {
        case FriendActions::ResponsType::Accept:
            return "FRIEND_DIALOG_ACCEPT_OK";
        case FriendActions::ResponsType::Dany:
            return "FRIEND_DIALOG_DENY_OK";
        default:
            return "FRIEND_DIALOG_CANCEL_OK";
    }
}

}  // namespace

engine::Task<FriendActions::Reply> FriendActions::Request(int userID, engine::Action<int> onSuccess) {
    constexpr const char* successKey = "FRIEND_DIALOG_REQUEST_OK";
    auto message = MessageRequestFriend::New({.partner_user_id = userID});
    Reply reply = co_await SendFriendRequest(message);
    // A refused reply also converts to false, so this check must come before the next one, which
    // would return without an explanation.
    if (reply.isRefused) co_return co_await ShowRefusal(reply, message, FRIEND_ALREADY_APPLIED, successKey);
    if (!reply) co_return reply;

    const auto& clubs = reply.clubs->user_friends;
    // If the other club had already applied, the server makes both clubs friends at once. The
    // returned list then contains `userID` as a friend, and the dialog reports an accepted request
    // instead of a sent one.
    reply.areFriends = std::ranges::any_of(
        clubs, [userID](const auto& club) { return club->user_id == userID && club->IsFriend(); });
    // The list can also hold clubs that are not friends, so its size would be too high. With three
    // entries of which two are friends, the result is 2.
    const auto friendCount = std::ranges::count_if(clubs, [](const auto& club) { return club->IsFriend(); });
    onSuccess(static_cast<int>(friendCount));
    reply.isConfirmed =
        co_await ShowResult(TextOf(reply.areFriends ? "FRIEND_DIALOG_ACCEPT_OK" : successKey));
    co_return reply;
}

engine::Task<FriendActions::Reply> FriendActions::Respond(int userID, ResponsType response) {
    const char* successKey = SuccessKeyFor(response);
    auto message = MessageRespondFriendRequest::New(
        {.partner_user_id = userID, .response_type = static_cast<int>(response)});
    Reply reply = co_await SendFriendRequest(message);
    if (reply.isRefused) {
        const bool isAccept = response == ResponsType::Accept;
        // This is the state that a successful first attempt leaves behind. After an acceptance the
        // clubs are already friends, while after a denial or cancellation the request no longer
        // exists.
        const MessageResultCode repeatedSuccess = isAccept ? FRIEND_WAS_ALREADY : FRIEND_REQUEST_NOT_FOUND;
        co_return co_await ShowRefusal(reply, message, repeatedSuccess, successKey);
    }
    if (reply) reply.isConfirmed = co_await ShowResult(TextOf(successKey));
    co_return reply;
}

engine::Task<FriendActions::Reply> FriendActions::Break(int userID) {
    Reply reply = co_await SendFriendRequest(MessageBreakFriendship::New({.partner_user_id = userID}));
    // Anything but a success returns at once without a dialog, and isConfirmed stays false.
    if (reply) reply.isConfirmed = co_await ShowResult(TextOf("FRIEND_DIALOG_RELEASE"));
    co_return reply;
}

}  // namespace game
