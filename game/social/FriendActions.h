#pragma once
#include "engine/core/Routine.h"
#include "game/net/FriendMessages.h"

namespace game {

// What a player can do about a friendship, from wherever he does it: asks the server and tells the player its
// answer. They end once that has been read; what isn't answered has shown its own error.
struct FriendActions {
    struct Reply {
        std::shared_ptr<MessageGetFriends::MessageReceiveData> clubs;  // null: nothing has changed
        bool areFriends = false;  // after a request to somebody who had asked himself
        bool isRefused = false;   // the clubs may stand otherwise to each other than the player saw
        explicit operator bool() const { return clubs != nullptr; }
    };
    using ResponsType = MessageRespondFriendRequest::ResponsType;

    static engine::Answer<Reply> Request(int userID);
    static engine::Answer<Reply> Respond(int userID, ResponsType response);
    static engine::Answer<Reply> Break(int userID);
};

}  // namespace game
