#include "tests/tour/runner/InjectedFault.h"

#include <cstdlib>
#include <sstream>

std::vector<InjectedFault> InjectedFault::FromEnvironment() {
    const char* setting = std::getenv("FAULT");
    std::istringstream list(setting ? setting : "");
    std::vector<InjectedFault> faults;
    for (std::string entry; std::getline(list >> std::ws, entry, ',');)
        if (const auto end = entry.rfind(' '); end != entry.npos)
            faults.push_back({entry.substr(0, end), std::atoi(entry.c_str() + end)});
    return faults;
}

std::string InjectedFault::WorldCommand() const {
    std::string fault = kind == "kill" ? "lose" : kind;
    fault.insert(std::min(fault.find(' '), fault.size()), " *");
    return fault + " once " + std::to_string(number);
}
