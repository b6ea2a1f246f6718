/*
 * Answers the client's requests to list, send, accept, reject, cancel and end friendships, and to
 * search for clubs. The state is the world's list of Friendship records, each with a sender, a
 * receiver and a flag that turns a request into a friendship. Handlers find a record, check it,
 * change it and reply with a freshly filtered list; a broken rule leaves them as a thrown Refusal.
 * Simulated clubs have no timer: their answers and requests are worked out from the current time
 * just before a list is read.
 */
#include "game/net/FriendMessages.h"

#include <algorithm>
#include <boost/json.hpp>

#include "engine/text/TextLayout.h"
#include "sample/server/Friends.h"
#include "sample/server/Missions.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/Words.h"

// Request handlers for friendships between clubs and for the club search.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// The pair is compared in both orders, because a record keeps who asked whom: one from 3 to 8 has
// to be found by a lookup of 8 and 3 as well.
bool IsBetween(const Friendship& friendship, int firstId, int secondId) {
    return (friendship.from == firstId && friendship.to == secondId) ||
           (friendship.from == secondId && friendship.to == firstId);
}

// Returns the first record of the pair, or null. It can be an unanswered request, so callers must
// look at `is_accepted` before they treat it as a friendship.
std::shared_ptr<Friendship> FindFriendship(const World& world, int firstId, int secondId) {
    for (const auto& friendship : world.Friendships())
        if (IsBetween(*friendship, firstId, secondId)) return friendship;
    return nullptr;
}

// Unanswered requests don't count, in either direction, so a request takes up no place until it is
// accepted.
int CountFriends(const World& world, int userId) {
    return static_cast<int>(std::ranges::count_if(world.Friendships(), [&](const auto& friendship) {
        return friendship->is_accepted && (friendship->from == userId || friendship->to == userId);
    }));
}

// The comparison is strict, because it asks about room for one more: with a maximum of 30, a club
// with 29 friends passes and one with 30 doesn't.
bool CanAddFriend(const World& world, const Club& club) {
    return CountFriends(world, club.Id()) < club.user->max_friend_count;
}

// Changes the record in place and gives both sides their mission progress, skipping a side whose
// club can't be found. It checks no limits, so callers have to do that first.
void AcceptRequest(const World& world, Friendship& friendship, std::int64_t now) {
    friendship.is_accepted = true;
    for (int id : {friendship.from, friendship.to})
        if (auto club = world.Find(id)) AddMissionProgress(*club, MissionEvent::AddFriend, now);
}

// Which friendships and friend requests a reply contains.
enum class FriendFilter { Friends, Received, Sent, SentAndFriends };

// The direction matters only for requests, where it decides between sent and received. A record
// that doesn't involve `userId` matches no filter.
bool MatchesFilter(const Friendship& friendship, FriendFilter filter, int userId) {
    const bool isSender = friendship.from == userId, isReceiver = friendship.to == userId;
    const bool isFriend = friendship.is_accepted && (isSender || isReceiver);
    const bool isSentRequest = !friendship.is_accepted && isSender;
    const bool isReceivedRequest = !friendship.is_accepted && isReceiver;
    switch (filter) {
        case FriendFilter::Friends:
            return isFriend;
        case FriendFilter::Received:
            return isReceivedRequest;
        case FriendFilter::Sent:
            return isSentRequest;
        case FriendFilter::SentAndFriends:
            return isSentRequest || isFriend;
    }
    return false;
}

// The two lists of the reply grow together, so entry i of one belongs to the same club as entry i
// of the other.
MessageGetFriends::MessageReceiveData ListFriends(Caller& caller, FriendFilter filter) {
    const int playerId = caller.club->Id();
    MessageGetFriends::MessageReceiveData reply;
    for (const auto& friendship : caller.world.Friendships()) {
        // For a record between two other clubs this yields its sender, but MatchesFilter drops the
        // record below.
        const int friendId = friendship->from == playerId ? friendship->to : friendship->from;
        const auto friendClub = caller.world.Find(friendId);
        if (!friendClub || !MatchesFilter(*friendship, filter, playerId)) continue;

        auto relation = std::make_shared<MessageGetFriends::UserFriendInfo>();
        relation->user_id = friendId;
        relation->friend_state = FriendState(caller.world, playerId, friendId);
        reply.user_friends.push_back(relation);
        reply.user_profiles.push_back(
            std::make_shared<UserProfile>(friendClub->Profile(caller.DivisionOf(*friendClub))));
    }
    return reply;
}

// Rejects the request if the player's club or the other club has the maximum number of friends.
void CheckFriendLimits(Caller& caller, const Club& newFriend) {
    if (!CanAddFriend(caller.world, *caller.club)) throw Refusal(FRIEND_PLAYER_FULL);
    if (!CanAddFriend(caller.world, newFriend)) throw Refusal(FRIEND_OTHER_FULL);
}

// Sends a friend request, or accepts the one that the partner has already sent, so two clubs that
// ask each other become friends at once. All checks come before the first change, so a refusal
// leaves the friendships as they were.
MessageGetFriends::MessageReceiveData RequestFriendship(
    Caller& caller, const MessageRequestFriend::MessageSendData& request) {
    const auto newFriend = caller.world.Find(request.partner_user_id);
    if (!newFriend) throw Refusal(FRIEND_SEARCH_USER_NOT_FOUND);
    if (newFriend == caller.club) throw Refusal(FRIEND_REQUEST_ID_PLAYER);

    const auto friendship = FindFriendship(caller.world, caller.club->Id(), newFriend->Id());
    if (friendship && friendship->is_accepted) throw Refusal(FRIEND_ALREADY);
    if (friendship && friendship->from == caller.club->Id()) throw Refusal(FRIEND_ALREADY_APPLIED);
    // Checked even if only a request is sent. RespondToFriendRequest checks the limits again,
    // since either club may have gained friends in between.
    CheckFriendLimits(caller, *newFriend);

    if (friendship)  // the other club has already sent a friend request
        AcceptRequest(caller.world, *friendship, caller.now);
    else
        caller.world.AddFriendship(caller.club->Id(), newFriend->Id(), caller.now);
    // Friends are included because a crossing request has just become a friendship and would be
    // missing from a list of sent requests.
    return ListFriends(caller, FriendFilter::SentAndFriends);
}

// Accepts, rejects or cancels a friend request.
MessageGetFriends::MessageReceiveData RespondToFriendRequest(
    Caller& caller, const MessageRespondFriendRequest::MessageSendData& request) {
    using Response = MessageRespondFriendRequest::ResponsType;
    const auto friendship = FindFriendship(caller.world, caller.club->Id(), request.partner_user_id);
    if (!friendship) throw Refusal(FRIEND_REQUEST_NOT_FOUND);
    if (friendship->is_accepted) throw Refusal(FRIEND_WAS_ALREADY);

    // A club can cancel its own request, and accept or reject the request of another club.
    const auto response = static_cast<Response>(request.response_type);
    const bool isOwnRequest = friendship->from == caller.club->Id();
    if (isOwnRequest) {
        // Without this check, a club could accept its own request and become a friend without the
        // other's consent.
        if (response != Response::Cancel) throw Refusal(FRIEND_OUT_OF_RESPONSE_TYPE);
        caller.world.EndFriendship(friendship);
        return ListFriends(caller, FriendFilter::Sent);
    }

    if (response == Response::Dany) {  // the club denies the request
        caller.world.EndFriendship(friendship);
    } else if (response == Response::Accept) {
        CheckFriendLimits(caller, *caller.world.Find(request.partner_user_id));
        AcceptRequest(caller.world, *friendship, caller.now);
    } else {
        throw Refusal(FRIEND_OUT_OF_RESPONSE_TYPE);
    }
    return ListFriends(caller, FriendFilter::Received);
}

// Finds clubs by name or game id, ignoring case and surrounding spaces. The reply doesn't contain the ids of
// devices and social accounts, because anybody could use them to log in to the clubs.
boost::json::object SearchClubs(Caller& caller, const MessageSearchUser::MessageSendData& request) {
    MessageSearchUser::MessageReceiveData reply;
    const bool isByName = request.search_type == static_cast<int>(MessageSearchUser::SearchType::ClubName);
    // Both sides are compared in upper case and as a whole: " fc sun " becomes "FC SUN" and finds
    // "Fc Sun", but not "FC Sunrise".
    const std::string searchText = engine::ToUpperCase(Trim(request.search_id));
    for (const auto& club : caller.world.Clubs()) {
        const UserData& user = *club->user;
        const bool isMatch = engine::ToUpperCase(isByName ? user.name : user.id_game) == searchText;
        if (club == caller.club || !isMatch) continue;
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

    // The keys for these ids are present, but empty.
    boost::json::object json = RequestRouter::ToJson(reply);
    for (boost::json::value& user : json["users"].get_array())
        for (const char* identifier : {"uuid", "facebook_account"}) user.get_object()[identifier] = "";
    return json;
}

bool HasPlayer(const World& world, int clubId) {
    const auto club = world.Find(clubId);
    return club && club->HasPlayer();
}

// Some of the simulated clubs reject all friend requests.
bool RejectsFriends(int clubId) { return clubId % 13 == 0; }

// Lets the simulated clubs answer the friend requests of players.
void SimulateAnswers(World& world, std::int64_t now, bool isImmediate) {
    // Uses the unit of `since`: a request made at 1000 is answered by the first call at 1030 or
    // later.
    constexpr std::int64_t responseDelay = 30;
    // Uses a copy of the list, because rejected requests are removed from it.
    const List<Friendship> friendships = world.Friendships();
    for (const auto& request : friendships) {
        if (request->is_accepted || HasPlayer(world, request->to)) continue;
        if (!isImmediate && now < request->since + responseDelay) continue;
        // Decided by the id alone, so a club gives the same answer each time: 13 and 26 reject, 14
        // doesn't.
        if (RejectsFriends(request->to)) {
            world.EndFriendship(request);
            continue;
        }
        const auto sender = world.Find(request->from);
        // If the sender's list is full, the request stays unanswered and is tried again on the
        // next call.
        if (!sender || CanAddFriend(world, *sender)) AcceptRequest(world, *request, now);
    }
}

// Returns the next simulated club that can send this club a friend request, or null if there is none. The
// clubs take turns, so that a rejected one doesn't ask again at once.
std::shared_ptr<Club> NextRequester(const World& world, const Club& club) {
    List<Club> clubs = world.Clubs();
    const auto lastRequester =
        std::ranges::find_if(clubs, [&](const auto& other) { return other->Id() == club.last_requester; });
    // Moves the last requester to the end: with clubs 1, 2, 3, 4 and 2 as the last, the order
    // becomes 3, 4, 1, 2. If it isn't found, the search starts at the first club.
    if (lastRequester != clubs.end()) std::ranges::rotate(clubs, lastRequester + 1);

    // A record between the two rules a club out, answered or not. The receiving club can't be
    // picked itself, because SimulateRequests passes only clubs with a player.
    const auto next = std::ranges::find_if(clubs, [&](const auto& other) {
        return !other->HasPlayer() && !FindFriendship(world, club.Id(), other->Id());
    });
    return next == clubs.end() ? nullptr : *next;
}

// Lets simulated clubs send a friend request to each player who can have more friends, has no unanswered
// request and didn't receive any in the last hour.
void SimulateRequests(World& world, std::int64_t now, bool isImmediate) {
    constexpr std::int64_t requestInterval = 3600;
    for (const auto& club : world.Clubs()) {
        if (!club->HasPlayer() || !CanAddFriend(world, *club)) continue;

        // Starts from the time kept in the club, because a rejected request is removed from the
        // list and its `since` with it. Otherwise, rejecting a request could bring the next one at
        // once.
        std::int64_t latestRequest = club->last_request_time;
        bool hasPendingRequest = false;
        for (const auto& friendship : world.Friendships()) {
            if (friendship->to != club->Id()) continue;
            latestRequest = std::max(latestRequest, friendship->since);
            hasPendingRequest |= !friendship->is_accepted;
        }
        // An unanswered request blocks the next one even with `isImmediate`, which skips only the
        // wait. After a request at 10000, the next can come at 13600.
        if (hasPendingRequest || (!isImmediate && now < latestRequest + requestInterval)) continue;

        const auto sender = NextRequester(world, *club);
        if (!sender) continue;
        world.AddFriendship(sender->Id(), club->Id(), now);
        club->last_requester = sender->Id();
        club->last_request_time = now;
    }
}

}  // namespace

int FriendState(const World& world, int userId, int otherId) {
    constexpr int none = 0, requestSent = 1, requestReceived = 2;
    const auto friendship = FindFriendship(world, userId, otherId);
    if (!friendship) return none;
    if (friendship->is_accepted) return static_cast<int>(MessageGetFriends::StateType::Friends);
    return friendship->from == userId ? requestSent : requestReceived;
}

// Answers come first, so that a friendship accepted now already counts towards the limit that
// SimulateRequests checks.
void SimulateFriends(World& world, std::int64_t now, bool isImmediate) {
    SimulateAnswers(world, now, isImmediate);
    SimulateRequests(world, now, isImmediate);
}

// Connects the message types with their handlers. The two list requests run the simulation before
// the list is built, so the reply already shows its results.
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
    requests.On<MessageRespondFriendRequest>(RespondToFriendRequest);
    requests.On<MessageBreakFriendship>(
        [](Caller& caller, const MessageBreakFriendship::MessageSendData& request) {
            // A missing record isn't refused; the reply is then the unchanged list.
            if (auto friendship = FindFriendship(caller.world, caller.club->Id(), request.partner_user_id))
                caller.world.EndFriendship(friendship);
            return ListFriends(caller, FriendFilter::Friends);
        });
    requests.On<MessageSearchUser>(SearchClubs);
}

}  // namespace sample
