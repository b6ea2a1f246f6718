#pragma once
#include <string>
#include <vector>

// A request of a tour that doesn't end well, from the environment: MISHAP="lose 12" loses the reply to the
// twelfth. See ../README.md.
struct Mishap {
    std::string kind;  // fail, drop, lose, kill, or "answer CODE"
    int number = 0;    // 0: nothing is to happen

    static std::vector<Mishap> FromEnvironment();  // the first one first

    std::string WorldCommand() const;  // what brings it about
};
