#pragma once
#include <span>
#include <string_view>
#include <typeindex>

namespace game {

class Message;
class RecordType;

// What is known of a request class: its path, and the records that it sends and receives.
struct RequestInfo {
    std::string_view name;      // of the class: "MessageUserLogin"
    std::string_view url;       // "//{0}/{1}/user/login": host and "api" go in
    std::string_view path;      // "user/login"
    const RecordType* send;     // null: sends "{}"
    const RecordType* receive;  // null: the result code is all
    std::type_index type;
};

// Every request of the game, by path.
std::span<const RequestInfo> AllRequests();

// Null when there is none.
const RequestInfo* FindRequest(std::string_view path);
const RequestInfo* FindRequest(const Message& message);

// All others change something on the server, which must not happen twice.
bool OnlyAsks(std::string_view path);

}  // namespace game
