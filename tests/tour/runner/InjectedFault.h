#pragma once
#include <string>
#include <vector>

// A fault that is injected into one request of a tour, as set in the environment: FAULT="lose 12" loses the
// reply to the twelfth request. See ../README.md.
struct InjectedFault {
    std::string kind;  // fail, drop, lose, kill, or "answer CODE"
    int number = 0;    // of the request that fails, from 1; 0: none

    static std::vector<InjectedFault> FromEnvironment();  // in the order of FAULT

    std::string WorldCommand() const;  // the command that makes the sample world inject it
};
