/*
 * Reads mishaps from a comma-separated list and words each as a command for the sample world.
 */
#include "tests/tour/runner/Mishap.h"

#include <cstdlib>
#include <sstream>

std::vector<Mishap> Mishap::FromEnvironment() {
    const char* text = std::getenv("MISHAP");
    std::istringstream list(text ? text : "");
    std::vector<Mishap> mishaps;
    for (std::string words; std::getline(list >> std::ws, words, ',');)
        if (const auto end = words.rfind(' '); end != words.npos)
            mishaps.push_back({words.substr(0, end), std::atoi(words.c_str() + end)});
    return mishaps;
}

std::string Mishap::WorldCommand() const {
    // The server's part in a kill is to lose the reply: "kill 12" becomes "lose * once 12".
    std::string fault = kind == "kill" ? "lose" : kind;
    fault.insert(std::min(fault.find(' '), fault.size()), " *");
    return fault + " once " + std::to_string(number);
}
