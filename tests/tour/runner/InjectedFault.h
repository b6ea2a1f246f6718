#pragma once
#include <string>
#include <vector>

// A failure that is injected into one request of a tour. It is specified by the environment variable FAULT:
// "lose 12" loses the reply to the twelfth request.
struct InjectedFault {
    // "fail", "drop", "lose", "kill" or "answer CODE", as described in ../README.md.
    std::string kind;
    int number = 0;  // number of the request that fails, starting at 1; 0 if no fault is injected

    static std::vector<InjectedFault> FromEnvironment();  // reads the variable FAULT

    std::string WorldCommand() const;  // the SampleWorld command that causes this fault
};
