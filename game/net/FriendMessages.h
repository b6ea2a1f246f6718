/*
 * Covers the life of a friendship from request to release, plus the search that finds a partner.
 * The five friendship calls share the reply record of MessageGetFriends, so a caller can process
 * their replies in the same way, and a change to that record affects them all. Refusals that are
 * normal outcomes are listed in OnNetworkFinishedContent, and the request object keeps the result
 * code or a flag for the caller to read.
 */
#pragma once
#include "game/net/Message.h"
#include "game/net/PlayerRecords.h"

// Server requests for managing friendships and searching for clubs.
namespace game {

struct MessageGetFriends : Request<MessageGetFriends> {
    static constexpr const char* URL = "//{0}/{1}/friend/get_friends";
    // IsFriend() compares these numbers with friend_state from the server, so don't renumber them.
    enum class StateType {
        None = 0,
        RequestNow = 1,
        RequestCancel = 2,
        RequestDeny = 3,
        Friends = 4,
        FriendRelease = 5
    };
    BOOST_DESCRIBE_NESTED_ENUM(StateType, None, RequestNow, RequestCancel, RequestDeny, Friends,
                               FriendRelease)

    struct UserFriendInfo : DataBasis {
        int user_id = 0;
        // Kept as a number, so a value outside StateType is stored as it is, and IsFriend() is
        // false for it. Only 4 counts as a friend; a pending request with state 1 doesn't.
        int friend_state = 0;  // a StateType value
        RECORD(UserFriendInfo, user_id, friend_state)

        bool IsFriend() const { return friend_state == static_cast<int>(StateType::Friends); }
    };
    struct MessageReceiveData : DataBasis {
        List<UserFriendInfo> user_friends;
        List<UserProfile> user_profiles;  // profiles of the clubs in user_friends
        RECORD(MessageReceiveData, user_friends, user_profiles)
    };
};

struct MessageGetFriendRequests : Request<MessageGetFriendRequests> {
    static constexpr const char* URL = "//{0}/{1}/friend/get_friend_requests";
    enum class RequestType { Receive = 0, Apply = 1 };
    struct MessageSendData : DataBasis {
        // The initial 0 is Receive, so untouched send data asks for the received requests.
        int request_type = 0;  // a RequestType value; Receive: received requests, Apply: sent requests
        RECORD(MessageSendData, request_type)
    };
    using MessageReceiveData = MessageGetFriends::MessageReceiveData;
};

struct MessageRequestFriend : Request<MessageRequestFriend> {
    static constexpr const char* URL = "//{0}/{1}/friend/request_friend";
    struct MessageSendData : DataBasis {
        int partner_user_id = 0;
        RECORD(MessageSendData, partner_user_id)
    };
    using MessageReceiveData = MessageGetFriends::MessageReceiveData;

    MessageResultCode IsResultCode = {};  // result code of the reply, which selects the message to display

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        // Saved before the call of AcceptExpectedCodes, which is handed success and code and may
        // change them.
        IsResultCode = code;
        // No flags are needed, because IsResultCode already tells these outcomes apart.
        return AcceptExpectedCodes(success, code,
                                   {{FRIEND_ALREADY_APPLIED, nullptr},
                                    {FRIEND_ALREADY, nullptr},
                                    {FRIEND_PLAYER_FULL, nullptr},
                                    {FRIEND_OTHER_FULL, nullptr},
                                    {FRIEND_REQUEST_ID_PLAYER, nullptr}});
    }
};

struct MessageRespondFriendRequest : Request<MessageRespondFriendRequest> {
    static constexpr const char* URL = "//{0}/{1}/friend/respond_friend_request";
    // Accept and Dany (deny) answer a received request. Cancel withdraws a sent request.
    enum class ResponsType { Cancel = 1, Dany = 2, Accept = 3 };
    struct MessageSendData : DataBasis {
        int partner_user_id = 0;
        // The initial 0 is no ResponsType value, so set this field before sending.
        int response_type = 0;  // a ResponsType value: 1 cancel, 2 deny, 3 accept
        RECORD(MessageSendData, partner_user_id, response_type)
    };
    using MessageReceiveData = MessageGetFriends::MessageReceiveData;

    // Copy of the reply's result code; it tells, for example, a full friend list from a request
    // that was not found.
    MessageResultCode IsResultCode = {};

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        IsResultCode = code;
        return AcceptExpectedCodes(success, code,
                                   {{FRIEND_PLAYER_FULL, nullptr},
                                    {FRIEND_OTHER_FULL, nullptr},
                                    {FRIEND_WAS_ALREADY, nullptr},
                                    {FRIEND_REFUSED, nullptr},
                                    {FRIEND_REQUEST_NOT_FOUND, nullptr},
                                    {FRIEND_REFUSE_SUBMIT, nullptr},
                                    {FRIEND_OUT_OF_RESPONSE_TYPE, nullptr}});
    }
};

// Needs only the partner's ID, so it reuses the send data of MessageRequestFriend; a field added
// there is sent here too.
struct MessageBreakFriendship : Request<MessageBreakFriendship> {
    static constexpr const char* URL = "//{0}/{1}/friend/break_friendship";
    using MessageSendData = MessageRequestFriend::MessageSendData;
    using MessageReceiveData = MessageGetFriends::MessageReceiveData;
};

struct MessageSearchUser : Request<MessageSearchUser> {
    static constexpr const char* URL = "//{0}/{1}/friend/search_user";
    enum class SearchType { None = 0, ClubName = 1, UserID = 2 };  // UserID: the club's public ID
    struct MessageSendData : DataBasis {
        // Set it before sending, as the initial 0 is None. With 1, search_id holds a club name,
        // with 2 a public ID, in both cases as text.
        int search_type = 0;  // a SearchType value
        Text search_id;
        RECORD(MessageSendData, search_type, search_id)
    };
    // A club found by the search. Secret identifiers of other players are deliberately not stored, even if
    // the server sends them.
    struct ShardUser : DataBasis {
        int id = 0, shard_id = 0;
        int platform_type = 0;
        Text device_country;
        Text id_game, name;
        int ban_type = 0;
        RECORD(ShardUser, id, shard_id, platform_type, device_country, id_game, name, ban_type)
    };
    struct MessageReceiveData : DataBasis {
        // A search without a match can be reported by a result code instead of an empty list; see
        // IsUserNotFound.
        List<ShardUser> users;
        RECORD(MessageReceiveData, users)
    };

    bool IsUserNotFound = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        // Cleared first, so that a true from an earlier reply to the same object doesn't outlast a
        // new one.
        IsUserNotFound = false;
        return AcceptExpectedCodes(success, code,
                                   {{MessageResultCode::FRIEND_SEARCH_USER_NOT_FOUND, &IsUserNotFound}});
    }
};

}  // namespace game
