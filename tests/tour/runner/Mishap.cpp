#include "tests/tour/runner/Mishap.h"

#include <cstdlib>

Mishap Mishap::FromEnvironment() {
    const char* text = std::getenv("MISHAP");
    if (!text) return {};
    const std::string words = text;
    const auto end = words.rfind(' ');
    if (end == words.npos) return {};
    return {words.substr(0, end), std::atoi(words.c_str() + end)};
}

std::string Mishap::WorldCommand() const {
    std::string fault = kind == "kill" ? "lose" : kind;
    fault.insert(std::min(fault.find(' '), fault.size()), " *");
    return fault + " once " + std::to_string(number);
}
