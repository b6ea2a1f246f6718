#pragma once
#include <string>

namespace engine {

// A web address and its parts. All are empty when it is malformed.
struct WebAddress {
    std::string text, scheme, host;

    static WebAddress Parse(const std::string& text);
};

// What a page means by the name of a file, in full; empty for what is no web address.
std::string ResolveAddress(const std::string& page, const std::string& file);

// The address with one more value behind its question mark, in letters that are allowed there.
std::string WithQuery(const std::string& address, const std::string& name, const std::string& value);

}  // namespace engine
