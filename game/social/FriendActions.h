#pragma once
#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "game/net/FriendMessages.h"

namespace game {

// Changes the friend status between the player's club and another club. Each function sends a request,
// displays the result or the error, and returns when the player closes the dialog.
struct FriendActions {
    struct Reply {
        // The updated friend data, or null if the request failed.
        std::shared_ptr<MessageGetFriends::MessageReceiveData> clubs;
        // True if the clubs became friends immediately, because the other club had already sent a friend
        // request.
        bool areFriends = false;
        // True if the server refused the request. In that case, the friend status known to the client may be
        // outdated.
        bool isRefused = false;
        // True if the server refused a retry because the first attempt had succeeded, but its reply was lost.
        bool wasReplyLost = false;
        // True if the player has closed the displayed message with OK, not with the back key.
        bool isConfirmed = false;
        explicit operator bool() const { return clubs != nullptr; }
    };
    using ResponsType = MessageRespondFriendRequest::ResponsType;

    // Sends a friend request. Passes the player's number of friends to `onSuccess` before displaying that the
    // request was sent.
    static engine::Task<Reply> Request(int userID, engine::Action<int> onSuccess = nullptr);
    // Accepts or denies a friend request from the other club, or cancels a request to the other club.
    static engine::Task<Reply> Respond(int userID, ResponsType response);
    static engine::Task<Reply> Break(int userID);  // ends the friendship
};

}  // namespace game
