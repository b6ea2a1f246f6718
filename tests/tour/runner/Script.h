#pragma once
#include <string>
#include <vector>

// A tour is a text file that plays the client as a player does, one command a line; '#' begins a comment.
struct Command {
    int line = 0;
    std::string word;
    std::vector<std::string> arguments;  // texts in quotes are one argument

    std::string Rest(std::size_t from = 0) const;  // the arguments from there on, with blanks between
};

// Stops the program with the line and a reason when a command is unknown or lacks an argument.
std::vector<Command> ReadScript(const std::string& file);
[[noreturn]] void FailAt(const std::string& file, int line, const std::string& why);
