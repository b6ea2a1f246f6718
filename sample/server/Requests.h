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

// Thrown by an answer that turns a request down: the reply then has this result code and no record.
struct Refusal : std::runtime_error {
    explicit Refusal(game::MessageResultCode code, const std::string& why = "")
        : std::runtime_error(why), code(code) {}
    game::MessageResultCode code;
};

// Who asks, and when.
struct Caller {
    World& world;
    std::shared_ptr<Club> club;  // of the session; null for what is asked before the login
    std::string session;
    std::int64_t now;  // in seconds since 1970

    // Where a club plays today, as the caller knows it.
    int DivisionOf(const Club& other) const;
};

// The answers to all requests, by their paths. An answer gets the record that was sent, when the request has
// one, and returns the record of the reply:
//
//   requests.On<MessageUserGetUserPoint>([](Caller& caller) {
//       return MessageUserGetUserPoint::MessageReceiveData{.user_point = caller.club->point};
//   });
class Requests {
public:
    enum class Session { Needed, NotNeeded };
    struct Answer {
        Session session;
        std::function<boost::json::object(Caller&, const boost::json::value& body)> make;
    };

    template <class M, class Make>
    void On(Make make, Session session = Session::Needed) {
        answers[PathOf(M::URL)] = {session, [make](Caller& caller, const boost::json::value& body) {
                                       return Call<M>(make, caller, body);
                                   }};
    }

    const Answer* Find(std::string_view path) const;

    // A reply with every key. Answers may do it themselves, to add what the client's record doesn't have.
    template <class Reply>
    static boost::json::object Write(const Reply& reply) {
        boost::json::object json = game::JsonUtility::ToJson(reply);
        FillLists(game::RecordTypeOf<Reply>(), json);
        return json;
    }

private:
    static std::string PathOf(std::string_view url);
    static void FillLists(const game::RecordType& type, boost::json::object& reply);

    template <class M, class Make>
    static boost::json::object Call(const Make& make, Caller& caller, const boost::json::value& body) {
        auto answer = [&](auto&&... sent) -> boost::json::object {
            using Result = decltype(make(caller, sent...));
            if constexpr (std::is_same_v<Result, boost::json::object>) {
                return make(caller, sent...);
            } else if constexpr (requires { typename M::MessageReceiveData; }) {
                typename M::MessageReceiveData reply = make(caller, sent...);
                return Write(reply);
            } else {
                make(caller, sent...);
                return {};
            }
        };
        if constexpr (requires { typename M::MessageSendData; }) {
            typename M::MessageSendData sent;
            if (!game::JsonUtility::JsonToObject(body, sent))
                throw Refusal(game::MessageResultCode::INVALID_ARGUMENT, "the body doesn't fit the request");
            return answer(sent);
        } else {
            return answer();
        }
    }

    std::map<std::string, Answer, std::less<>> answers;
};

// One function for each group of requests, in the file of that name.
void AddAccountRequests(Requests& requests);
void AddClubRequests(Requests& requests);
void AddFootballerRequests(Requests& requests);
void AddTeamRequests(Requests& requests);
void AddItemRequests(Requests& requests);
void AddShopRequests(Requests& requests);
void AddRecruitRequests(Requests& requests);
void AddFriendRequests(Requests& requests);
void AddMatchRequests(Requests& requests);
void AddChampionshipRequests(Requests& requests);

}  // namespace sample
