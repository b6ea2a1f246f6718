#pragma once
#include <string>

namespace engine {

// A web address and its parts, which are all empty if the address is malformed.
struct WebAddress {
    std::string text, scheme, host;

    static WebAddress Parse(const std::string& text);
};

// Resolves the address of a file, which may be relative to the page that refers to it. Returns an empty
// string if the result isn't a valid address.
std::string ResolveAddress(const std::string& page, const std::string& file);

// Returns the address with an additional query parameter, whose value is escaped.
std::string WithQuery(const std::string& address, const std::string& name, const std::string& value);

}  // namespace engine
