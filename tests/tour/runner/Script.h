#pragma once
#include <string>
#include <vector>

// One command of a tour script. A script is a text file with one command per line; '#' begins a comment.
struct Command {
    int line = 0;
    std::string word;
    std::vector<std::string> arguments;  // a quoted text is a single argument

    std::string Rest(std::size_t from = 0) const;  // the arguments from that index on, separated by blanks
};

// Ends the program with an error message if a command is unknown or lacks an argument.
std::vector<Command> ReadScript(const std::string& file);
[[noreturn]] void FailAt(const std::string& file, int line, const std::string& why);
