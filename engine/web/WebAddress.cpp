#include "engine/web/WebAddress.h"

#include <curl/curl.h>

#include <memory>

namespace engine {

std::string WithQuery(const std::string& address, const std::string& name, const std::string& value) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK ||
        curl_url_set(url.get(), CURLUPART_QUERY, (name + "=" + value).c_str(),
                     CURLU_APPENDQUERY | CURLU_URLENCODE) != CURLUE_OK ||
        curl_url_get(url.get(), CURLUPART_URL, &text, 0) != CURLUE_OK)
        return address;
    std::string result = text;
    curl_free(text);
    return result;
}

}  // namespace engine
