#pragma once
#include "engine/core/Routine.h"
#include "game/net/FriendMessages.h"

namespace game {

// What a player can do about a friendship, from wherever he does it: asks the server and tells the player its
// answer. They end once that has been read; what isn't answered has shown its own error.
struct FriendActions {
    using Clubs = std::shared_ptr<MessageGetFriends::MessageReceiveData>;  // null: nothing has changed
    using ResponsType = MessageRespondFriendRequest::ResponsType;

    static engine::Answer<Clubs> Request(int userID);
    static engine::Answer<Clubs> Respond(int userID, ResponsType response);
    static engine::Answer<Clubs> Break(int userID);
};

}  // namespace game
