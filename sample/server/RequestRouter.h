#pragma once
#include <boost/json/object.hpp>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

#include "game/net/JsonUtility.h"
#include "game/net/Message.h"
#include "sample/server/World.h"

namespace sample {

// Thrown by a request handler to refuse a request. The reply then has this result code and contains no data.
struct Refusal : std::runtime_error {
    explicit Refusal(game::MessageResultCode code, const std::string& reason = "")
        : std::runtime_error(reason), code(code) {}
    game::MessageResultCode code;
};

// The sender of a request, and the time when it is handled.
struct Caller {
    World& world;
    std::shared_ptr<Club> club;  // the club that is logged in; null before the login
    std::int64_t now;            // in seconds since 1970

    // Returns the current division of any club. See sample::DivisionOf.
    int DivisionOf(const Club& other) const;
};

// Maps the paths of requests to their handlers. A handler gets the record from the request's body, if the
// request has one, and returns the record of the reply:
//
//   requests.On<MessageUserGetUserPoint>([](Caller& caller) {
//       return MessageUserGetUserPoint::MessageReceiveData{.user_point = caller.club->point};
//   });
class RequestRouter {
public:
    enum class Session { Needed, NotNeeded };
    struct Handler {
        Session session;
        std::function<boost::json::object(Caller&, const boost::json::value& body)> handle;
    };

    // `Message` is the class of the request in game/net.
    template <class Message, class Function>
    void On(Function handle, Session session = Session::Needed) {
        auto callHandler = [handle](Caller& caller, const boost::json::value& body) {
            return Call<Message>(handle, caller, body);
        };
        handlers[PathOf(Message::URL)] = {.session = session, .handle = callHandler};
    }

    const Handler* Find(std::string_view path) const;  // returns null if there is none

    // Converts a reply to JSON with all its fields. A handler can return this JSON object instead of the
    // record, for example to add more fields.
    template <class Reply>
    static boost::json::object ToJson(const Reply& reply) {
        boost::json::object json = game::JsonUtility::ToJson(reply);
        ReplaceNullLists(game::RecordTypeOf<Reply>(), json);
        return json;
    }

private:
    static std::string PathOf(std::string_view url);
    static void ReplaceNullLists(const game::RecordType& type, boost::json::object& reply);

    // Calls a handler with the record from the request's body, if the request has one. Returns the reply as
    // JSON.
    template <class Message, class Function>
    static boost::json::object Call(const Function& handle, Caller& caller, const boost::json::value& body) {
        auto callHandler = [&](auto&&... request) -> boost::json::object {
            using Result = decltype(handle(caller, request...));
            if constexpr (std::is_same_v<Result, boost::json::object>) {
                return handle(caller, request...);
            } else if constexpr (requires { typename Message::MessageReceiveData; }) {
                typename Message::MessageReceiveData reply = handle(caller, request...);
                return ToJson(reply);
            } else {
                handle(caller, request...);
                return {};
            }
        };

        if constexpr (requires { typename Message::MessageSendData; }) {
            typename Message::MessageSendData request;
            if (!game::JsonUtility::JsonToObject(body, request))
                throw Refusal(game::MessageResultCode::INVALID_ARGUMENT, "the body doesn't fit the request");
            return callHandler(request);
        } else {
            return callHandler();
        }
    }

    std::map<std::string, Handler, std::less<>> handlers;
};

// Each function registers the handlers for one group of requests. AddClubRequests is defined in
// ClubRequests.cpp, and so on.
void AddAccountRequests(RequestRouter& requests);
void AddClubRequests(RequestRouter& requests);
void AddFootballerRequests(RequestRouter& requests);
void AddTeamRequests(RequestRouter& requests);
void AddItemRequests(RequestRouter& requests);
void AddShopRequests(RequestRouter& requests);
void AddRecruitRequests(RequestRouter& requests);
void AddFriendRequests(RequestRouter& requests);
void AddMatchRequests(RequestRouter& requests);
void AddChampionshipRequests(RequestRouter& requests);

}  // namespace sample
