#pragma once
#include <vector>

#include "game/net/RecordType.h"
#include "game/net/RequestCatalogue.h"

// Creates the entries of the request catalogue. Because this code is slow to compile, the catalogue is split
// into several files named *Requests.cpp. Include this header only in those files and in
// RequestCatalogue.cpp.
namespace game {

std::vector<RequestInfo> AccountRequests();
std::vector<RequestInfo> FootballerRequests();
std::vector<RequestInfo> MatchRequests();

// Creates the entry of the request class M, which declares MessageSendData and MessageReceiveData only if it
// has them.
template <class M>
RequestInfo DescribeRequest() {
    constexpr std::string_view url = M::URL;
    constexpr std::string_view prefix = "//{0}/{1}/";
    static_assert(url.starts_with(prefix));

    RequestInfo info{.name = TypeName<M>(),
                     .url = url,
                     .path = url.substr(prefix.size()),
                     .sendType = nullptr,
                     .receiveType = nullptr,
                     .messageType = typeid(M)};
    if constexpr (requires { typename M::MessageSendData; })
        info.sendType = &RecordTypeOf<typename M::MessageSendData>();
    if constexpr (requires { typename M::MessageReceiveData; })
        info.receiveType = &RecordTypeOf<typename M::MessageReceiveData>();
    return info;
}

template <class... Messages>
std::vector<RequestInfo> DescribeRequests() {
    return {DescribeRequest<Messages>()...};
}

}  // namespace game
