/*
 * Turns the comma-separated entries of FAULT into faults, and a fault into the command that makes
 * the sample world carry it out.
 */
#include "tests/tour/runner/InjectedFault.h"

#include <cstdlib>
#include <sstream>

std::vector<InjectedFault> InjectedFault::FromEnvironment() {
    const char* setting = std::getenv("FAULT");
    std::istringstream list(setting ? setting : "");
    std::vector<InjectedFault> faults;
    for (std::string entry; std::getline(list >> std::ws, entry, ',');) {
        // The kind may contain a space itself: "answer 202 3" is split into "answer 202" and 3. An
        // entry without a space is skipped.
        const auto endOfKind = entry.rfind(' ');
        if (endOfKind == entry.npos) continue;
        faults.push_back({.kind = entry.substr(0, endOfKind), .number = std::atoi(&entry[endOfKind])});
    }
    return faults;
}

std::string InjectedFault::WorldCommand() const {
    std::string fault = kind == "kill" ? "lose" : kind;
    // The path follows the first word: "answer 202" becomes "answer * 202".
    const std::size_t endOfWord = std::min(fault.find(' '), fault.size());
    fault.insert(endOfWord, " *");
    return fault + " once " + std::to_string(number);
}
