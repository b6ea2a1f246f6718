#pragma once
#include <span>
#include <string_view>
#include <typeindex>

namespace game {

class Message;
class RecordType;

// A request class, with its path and the records that it sends and receives.
struct RequestInfo {
    std::string_view name;      // class name: "MessageUserLogin"
    std::string_view url;       // "//{0}/{1}/user/login", with placeholders for the host and "api"
    std::string_view path;      // "user/login"
    const RecordType* send;     // null if the request sends "{}"
    const RecordType* receive;  // null if only the result code is read
    std::type_index type;
};

// All requests of the game, sorted by path.
std::span<const RequestInfo> AllRequests();

// Return null if the request doesn't exist.
const RequestInfo* FindRequest(std::string_view path);
const RequestInfo* FindRequest(const Message& message);

// Returns false if the request changes data on the server and must not be repeated automatically.
bool IsReadOnly(std::string_view path);

}  // namespace game
