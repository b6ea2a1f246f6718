#pragma once
#include <span>
#include <string_view>
#include <typeindex>

namespace game {

class Message;
class RecordType;

// A request class, with its path and the records that it sends and receives.
struct RequestInfo {
    std::string_view name;          // class name, such as "MessageUserLogin"
    std::string_view url;           // such as "//{0}/{1}/user/login", where {0} is the host and {1} is "api"
    std::string_view path;          // end of the URL, such as "user/login"
    const RecordType* sendType;     // record in the request's body; null if the body is "{}"
    const RecordType* receiveType;  // record in the reply; null if only the result code is read
    std::type_index messageType;    // the request class
};

// All requests of the game, sorted by path.
std::span<const RequestInfo> AllRequests();

// Find a request in the catalogue by its path or by its message. Return null if it isn't listed.
const RequestInfo* FindRequest(std::string_view path);
const RequestInfo* FindRequest(const Message& message);

// Returns true if the request doesn't change data on the server, so it can be repeated automatically.
bool IsReadOnly(std::string_view path);

}  // namespace game
