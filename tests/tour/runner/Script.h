#pragma once
#include <string>
#include <vector>

// A command of a tour script. Scripts are text files with one command per line, in which '#' starts a
// comment.
struct Command {
    int line = 0;
    std::string name;
    std::vector<std::string> arguments;  // a quoted string is a single argument

    // Returns the arguments from index `from` to the last one, separated by spaces.
    std::string JoinArguments(std::size_t from = 0) const;
};

// Reads a script. Exits with an error message if a command is unknown or has too few arguments.
std::vector<Command> ReadScript(const std::string& file);

// Prints an error message with the position in the script, and exits. `line` is 0 if the error isn't related
// to a specific line.
[[noreturn]] void FailAt(const std::string& file, int line, const std::string& reason);
