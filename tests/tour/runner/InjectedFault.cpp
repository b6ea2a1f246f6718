#include "tests/tour/runner/InjectedFault.h"

#include <cstdlib>
#include <sstream>

std::vector<InjectedFault> InjectedFault::FromEnvironment() {
    const char* text = std::getenv("FAULT");
    std::istringstream list(text ? text : "");
    std::vector<InjectedFault> faults;
    for (std::string words; std::getline(list >> std::ws, words, ',');)
        if (const auto end = words.rfind(' '); end != words.npos)
            faults.push_back({words.substr(0, end), std::atoi(words.c_str() + end)});
    return faults;
}

std::string InjectedFault::WorldCommand() const {
    std::string fault = kind == "kill" ? "lose" : kind;
    fault.insert(std::min(fault.find(' '), fault.size()), " *");
    return fault + " once " + std::to_string(number);
}
