/*
 * Turns the text of a tour script into a list of commands, and ends the process at the first
 * error. Each line is split into a name and arguments, then checked against a table of minimum
 * counts. What the arguments mean is left to the code that plays the commands.
 */
#include "tests/tour/runner/Script.h"

#include <cstdlib>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <map>
#include <sstream>

namespace {

// Maps each command to its minimum number of arguments.
const std::map<std::string, std::size_t> minArguments = {
    {"start", 1},    {"screen", 2},  {"language", 1}, {"scene", 1},      {"tap", 1},      {"hold", 2},
    {"drag", 3},     {"carry", 3},   {"move", 2},     {"drop", 0},       {"back", 0},     {"type", 2},
    {"see", 1},      {"gone", 1},    {"run", 1},      {"screenshot", 1}, {"server", 1},   {"request", 1},
    {"requests", 0}, {"restart", 0}, {"kill", 0},     {"save", 2},       {"deploy", 2},   {"downloaded", 0},
    {"go", 1},       {"film", 2},    {"watch", 1},    {"tools", 0},      {"flick", 3},    {"with", 1},
    {"note", 1},     {"rest", 1},    {"on", 1},       {"agree", 0},      {"disabled", 1},
};

}  // namespace

std::string Command::JoinArguments(std::size_t from) const {
    std::string rest;
    // Quotes are already gone here: from index 1, the arguments A, "b c" and d give "b c d".
    for (std::size_t i = from; i < arguments.size(); ++i) rest += (rest.empty() ? "" : " ") + arguments[i];
    return rest;
}

void FailAt(const std::string& file, int line, const std::string& reason) {
    std::cerr << file << ":" << line << ": " << reason << std::endl;
    // Ends at once, without running destructors. The main process of a tour doesn't restart a
    // client that exits with 1.
    std::_Exit(1);
}

std::vector<Command> ReadScript(const std::string& file) {
    std::ifstream in(file);
    if (!in) FailAt(file, 0, "can't open the script");
    std::vector<Command> commands;
    std::string text;
    for (int line = 1; std::getline(in, text); ++line) {
        std::istringstream words(text);
        Command command{.line = line};
        words >> command.name;
        // Skipped lines still count, so line numbers match the file.
        if (command.name.empty() || command.name[0] == '#') continue;
        std::string argument;
        // Only a '#' at the start of an argument begins a comment: a#b and "#1" stay arguments.
        while ((words >> std::ws).peek() != '#' && words >> std::quoted(argument))
            command.arguments.push_back(argument);

        const auto minimum = minArguments.find(command.name);
        // FailAt doesn't return, so `minimum` is valid below.
        if (minimum == minArguments.end()) FailAt(file, line, "unknown command " + command.name);
        if (command.arguments.size() < minimum->second)
            FailAt(file, line, command.name + " needs more arguments");
        commands.push_back(command);
    }
    return commands;
}
