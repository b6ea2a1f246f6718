/*
 * Joins three request lists into one vector sorted by path. It is built on first use and doesn't
 * change afterwards, so the pointers that both lookups return stay valid. The lookups scan it
 * linearly, by path text or by exact message type.
 */
#include "game/net/RequestCatalogue.h"

#include <algorithm>

#include "game/net/DescribeRequests.h"
#include "game/net/Message.h"

namespace game {

std::span<const RequestInfo> AllRequests() {
    static const std::vector<RequestInfo> all = [] {
        std::vector<RequestInfo> requests = AccountRequests();
        for (const auto& moreRequests : {FootballerRequests(), MatchRequests()})
            requests.insert(requests.end(), moreRequests.begin(), moreRequests.end());
        std::sort(requests.begin(), requests.end(), [](auto& a, auto& b) { return a.path < b.path; });
        return requests;
    }();
    return all;
}

const RequestInfo* FindRequest(std::string_view path) {
    for (const RequestInfo& request : AllRequests())
        if (request.path == path) return &request;
    return nullptr;
}

const RequestInfo* FindRequest(const Message& message) {
    for (const RequestInfo& request : AllRequests())
        if (request.messageType == typeid(message)) return &request;
    return nullptr;
}

// The request item/get_present isn't read-only despite its name: it opens presents.
bool IsReadOnly(std::string_view path) {
    // The exception compares the whole path, so item/get_presentList still counts as read-only.
    // item/use_user_item doesn't, because it lacks "/get_".
    return path.find("/get_") != path.npos && path != "item/get_present";
}

}  // namespace game
