/*
 * Wraps curl's URL parser so that web addresses can be split, resolved and extended. Each function
 * fills its own temporary handle, then reads the normalized text back; a rejected part ends the
 * work early.
 */
#include "engine/web/WebAddress.h"

#include <curl/curl.h>

namespace engine {
namespace {

class Url {
public:
    Url() = default;
    // A copy would free the same handle twice.
    Url(const Url&) = delete;
    ~Url() { curl_url_cleanup(url); }

    bool Set(CURLUPart part, const std::string& text, unsigned flags = 0) {
        return curl_url_set(url, part, text.c_str(), flags) == CURLUE_OK;
    }
    std::string Get(CURLUPart part) const {
        char* text = nullptr;
        if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
        // curl allocated the text, so it is copied before being freed.
        std::string result = text;
        curl_free(text);
        return result;
    }

private:
    CURLU* url = curl_url();
};

}  // namespace

WebAddress WebAddress::Parse(const std::string& text) {
    Url url;
    // The flag escapes characters such as spaces, which curl would otherwise reject.
    if (!url.Set(CURLUPART_URL, text, CURLU_URLENCODE)) return {};
    return {url.Get(CURLUPART_URL), url.Get(CURLUPART_SCHEME), url.Get(CURLUPART_HOST)};
}

std::string ResolveAddress(const std::string& page, const std::string& file) {
    Url url;
    // curl resolves the second address relative to the first.
    const bool isResolved = url.Set(CURLUPART_URL, page) && url.Set(CURLUPART_URL, file);
    return isResolved ? url.Get(CURLUPART_URL) : "";
}

std::string WithQuery(const std::string& address, const std::string& name, const std::string& value) {
    Url url;
    // Only the first "=" stays unescaped: adding q with "x&y" to "?a=1" gives "?a=1&q=x%26y".
    const bool isSet = url.Set(CURLUPART_URL, address) &&
                       url.Set(CURLUPART_QUERY, name + "=" + value, CURLU_APPENDQUERY | CURLU_URLENCODE);
    return isSet ? url.Get(CURLUPART_URL) : address;
}

}  // namespace engine
