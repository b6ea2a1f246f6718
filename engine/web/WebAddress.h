#pragma once
#include <string>

namespace engine {

// The address with one more value behind its question mark, in letters that are allowed there.
std::string WithQuery(const std::string& address, const std::string& name, const std::string& value);

}  // namespace engine
