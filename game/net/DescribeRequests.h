#pragma once
#include <vector>

#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"

// Makes the catalogue's entries, and with them the descriptions of all records that the requests carry. That
// takes the compiler a while, so the catalogue comes in a few parts, which are nobody else's business.
namespace game {

std::vector<RequestInfo> AccountRequests();
std::vector<RequestInfo> FootballerRequests();
std::vector<RequestInfo> MatchRequests();

template <class M>
RequestInfo DescribeRequest() {
    constexpr std::string_view url = M::URL, head = "//{0}/{1}/";
    static_assert(url.starts_with(head));
    RequestInfo info{TypeName<M>(), url, url.substr(head.size()), nullptr, nullptr, typeid(M)};
    if constexpr (requires { typename M::MessageSendData; })
        info.send = &RecordTypeOf<typename M::MessageSendData>();
    if constexpr (requires { typename M::MessageReceiveData; })
        info.receive = &RecordTypeOf<typename M::MessageReceiveData>();
    return info;
}

template <class... Messages>
std::vector<RequestInfo> DescribeRequests() {
    return {DescribeRequest<Messages>()...};
}

}  // namespace game
