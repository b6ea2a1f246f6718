#pragma once
#include "engine/core/Routine.h"
#include "game/net/FriendMessages.h"

namespace game {

// Changes the friend status between clubs. Used by all screens that offer these actions. The functions send
// the request, display the result, and return when the player has closed the dialog. Failed requests display
// their own error.
struct FriendActions {
    struct Reply {
        std::shared_ptr<MessageGetFriends::MessageReceiveData> clubs;  // null if nothing has changed
        bool areFriends = false;  // the other club had already sent a request
        bool isRefused = false;   // the friend status may have changed in the meantime
        explicit operator bool() const { return clubs != nullptr; }
    };
    using ResponsType = MessageRespondFriendRequest::ResponsType;

    static engine::Task<Reply> Request(int userID);
    static engine::Task<Reply> Respond(int userID, ResponsType response);
    static engine::Task<Reply> Break(int userID);
};

}  // namespace game
