#include "game/net/FriendMessages.h"

#include <algorithm>
#include <boost/json.hpp>

#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"

// Request handlers for friendships between clubs and for the club search.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

using Relation = MessageGetFriends::StateType;

bool IsBetween(const Friendship& friendship, int firstId, int secondId) {
    return (friendship.from == firstId && friendship.to == secondId) ||
           (friendship.from == secondId && friendship.to == firstId);
}

std::shared_ptr<Friendship> FindFriendship(const World& world, int firstId, int secondId) {
    for (const auto& friendship : world.Friendships())
        if (IsBetween(*friendship, firstId, secondId)) return friendship;
    return nullptr;
}

int CountFriends(const World& world, int userId) {
    return static_cast<int>(std::ranges::count_if(world.Friendships(), [&](const auto& friendship) {
        return friendship->is_accepted && (friendship->from == userId || friendship->to == userId);
    }));
}

bool CanAddFriend(const World& world, const Club& club) {
    return CountFriends(world, club.Id()) < club.user->max_friend_count;
}

void AcceptRequest(const World& world, Friendship& friendship, std::int64_t now) {
    friendship.is_accepted = true;
    for (int id : {friendship.from, friendship.to})
        if (auto club = world.Find(id)) CountMissionEvent(*club, MissionEvent::AddFriend, now);
}

enum class FriendFilter { Friends, Received, Sent, SentAndFriends };

MessageGetFriends::MessageReceiveData ListFriends(Caller& caller, FriendFilter filter) {
    MessageGetFriends::MessageReceiveData reply;
    int self = caller.club->Id();
    for (const auto& friendship : caller.world.Friendships()) {
        bool isSender = friendship->from == self, isReceiver = friendship->to == self;
        bool isListed =
            friendship->is_accepted
                ? (isSender || isReceiver) &&
                      (filter == FriendFilter::Friends || filter == FriendFilter::SentAndFriends)
                : (isReceiver && filter == FriendFilter::Received) ||
                      (isSender && (filter == FriendFilter::Sent || filter == FriendFilter::SentAndFriends));
        auto other = caller.world.Find(isSender ? friendship->to : friendship->from);
        if (!isListed || !other) continue;
        auto info = std::make_shared<MessageGetFriends::UserFriendInfo>();
        info->user_id = other->Id();
        info->friend_state = FriendState(caller.world, self, other->Id());
        reply.user_friends.push_back(info);
        reply.user_profiles.push_back(
            std::make_shared<UserProfile>(other->Profile(caller.DivisionOf(*other))));
    }
    return reply;
}

void CheckFriendLimits(Caller& caller, const Club& other) {
    if (!CanAddFriend(caller.world, *caller.club)) throw Refusal(FRIEND_PLAYER_FULL);
    if (!CanAddFriend(caller.world, other)) throw Refusal(FRIEND_OTHER_FULL);
}

MessageGetFriends::MessageReceiveData RequestFriendship(
    Caller& caller, const MessageRequestFriend::MessageSendData& request) {
    auto other = caller.world.Find(request.partner_user_id);
    if (!other) throw Refusal(FRIEND_SEARCH_USER_NOT_FOUND);
    if (other == caller.club) throw Refusal(FRIEND_REQUEST_ID_PLAYER);
    auto friendship = FindFriendship(caller.world, caller.club->Id(), other->Id());
    if (friendship && friendship->is_accepted) throw Refusal(FRIEND_ALREADY);
    if (friendship && friendship->from == caller.club->Id()) throw Refusal(FRIEND_ALREADY_APPLIED);
    CheckFriendLimits(caller, *other);
    if (friendship)  // the other club has already sent a friend request
        AcceptRequest(caller.world, *friendship, caller.now);
    else
        caller.world.AddFriendship(caller.club->Id(), other->Id(), caller.now);
    return ListFriends(caller, FriendFilter::SentAndFriends);
}

MessageGetFriends::MessageReceiveData Respond(Caller& caller,
                                              const MessageRespondFriendRequest::MessageSendData& request) {
    using Response = MessageRespondFriendRequest::ResponsType;
    auto friendship = FindFriendship(caller.world, caller.club->Id(), request.partner_user_id);
    if (!friendship) throw Refusal(FRIEND_REQUEST_NOT_FOUND);
    if (friendship->is_accepted) throw Refusal(FRIEND_WAS_ALREADY);
    auto response = static_cast<Response>(request.response_type);
    bool isOwn = friendship->from == caller.club->Id();
    if (response == Response::Cancel && isOwn) {
        caller.world.EndFriendship(friendship);
        return ListFriends(caller, FriendFilter::Sent);
    }
    if (isOwn || (response != Response::Dany && response != Response::Accept))
        throw Refusal(FRIEND_OUT_OF_RESPONSE_TYPE);
    if (response == Response::Dany) {
        caller.world.EndFriendship(friendship);
    } else {
        CheckFriendLimits(caller, *caller.world.Find(request.partner_user_id));
        AcceptRequest(caller.world, *friendship, caller.now);
    }
    return ListFriends(caller, FriendFilter::Received);
}

// Finds clubs by name or game id. The reply doesn't contain the ids of devices and social accounts, because
// anybody could use them to log in to the clubs.
boost::json::object Search(Caller& caller, const MessageSearchUser::MessageSendData& request) {
    MessageSearchUser::MessageReceiveData reply;
    bool isByName = request.search_type == static_cast<int>(MessageSearchUser::SearchType::ClubName);
    for (const auto& club : caller.world.Clubs()) {
        const UserData& user = *club->user;
        if (club == caller.club || (isByName ? user.name : user.id_game) != request.search_id) continue;
        auto found = std::make_shared<MessageSearchUser::ShardUser>();
        found->id = user.id;
        found->shard_id = 1;
        found->platform_type = 2;
        found->device_country = "JPN";
        found->id_game = user.id_game;
        found->name = user.name;
        reply.users.push_back(found);
    }
    if (reply.users.empty()) throw Refusal(FRIEND_SEARCH_USER_NOT_FOUND);
    boost::json::object json = RequestRouter::Write(reply);
    for (boost::json::value& user : json["users"].get_array())
        for (const char* identifier : {"uuid", "facebook_account"}) user.get_object()[identifier] = "";
    return json;
}

}  // namespace

int FriendState(const World& world, int userId, int otherId) {
    auto friendship = FindFriendship(world, userId, otherId);
    if (!friendship) return 0;
    if (friendship->is_accepted) return static_cast<int>(Relation::Friends);
    return friendship->from == userId ? 1 : 2;
}

void SimulateFriends(World& world, std::int64_t now, bool isImmediate) {
    constexpr std::int64_t responseDelay = 30, requestInterval = 3600;
    auto hasPlayer = [&](int id) { return world.Find(id) && !world.Find(id)->devices.empty(); };
    for (const auto& request : std::vector(world.Friendships().begin(), world.Friendships().end())) {
        if (request->is_accepted || hasPlayer(request->to) ||
            (!isImmediate && now < request->since + responseDelay))
            continue;
        if (request->to % 13 == 0)
            world.EndFriendship(request);
        else if (const auto sender = world.Find(request->from); !sender || CanAddFriend(world, *sender))
            AcceptRequest(world, *request, now);
    }
    for (const auto& club : world.Clubs()) {
        if (club->devices.empty()) continue;
        std::int64_t last = 0;
        bool hasPendingRequest = false;
        for (const auto& friendship : world.Friendships())
            if (friendship->to == club->Id()) {
                last = std::max(last, friendship->since);
                hasPendingRequest |= !friendship->is_accepted;
            }
        if (hasPendingRequest || (!isImmediate && now < last + requestInterval)) continue;
        for (const auto& other : world.Clubs())
            if (other != club && other->devices.empty() && !FindFriendship(world, club->Id(), other->Id())) {
                world.AddFriendship(other->Id(), club->Id(), now);
                break;
            }
    }
}

void AddFriendRequests(RequestRouter& requests) {
    requests.On<MessageGetFriends>([](Caller& caller) {
        SimulateFriends(caller.world, caller.now);
        return ListFriends(caller, FriendFilter::Friends);
    });
    requests.On<MessageGetFriendRequests>(
        [](Caller& caller, const MessageGetFriendRequests::MessageSendData& request) {
            SimulateFriends(caller.world, caller.now);
            bool isReceived =
                request.request_type == static_cast<int>(MessageGetFriendRequests::RequestType::Receive);
            return ListFriends(caller, isReceived ? FriendFilter::Received : FriendFilter::Sent);
        });
    requests.On<MessageRequestFriend>(RequestFriendship);
    requests.On<MessageRespondFriendRequest>(Respond);
    requests.On<MessageBreakFriendship>(
        [](Caller& caller, const MessageBreakFriendship::MessageSendData& request) {
            if (auto friendship = FindFriendship(caller.world, caller.club->Id(), request.partner_user_id))
                caller.world.EndFriendship(friendship);
            return ListFriends(caller, FriendFilter::Friends);
        });
    requests.On<MessageSearchUser>(Search);
}

}  // namespace sample
