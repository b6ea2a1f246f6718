#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// What a person got wrong in a content file: says file, line and what was expected.
struct ContentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One value of a content file (JSON with comments and trailing commas), which remembers its place so that a
// mistake found later can still be pointed at. The JSON library keeps no places, hence a reader of our own.
class ContentNode {
public:
    enum class Kind { Null, Bool, Number, Text, List, Object };
    struct Entry;

    static ContentNode Parse(std::string_view text, const std::string& file);

    Kind kind = Kind::Null;
    bool truth = false;
    double number = 0;
    std::string text;
    std::vector<ContentNode> items;
    std::vector<Entry> entries;  // in the order of the file
    int line = 0;
    const std::string* file = nullptr;  // interned: lives as long as the program

    bool Is(Kind k) const { return kind == k; }
    const ContentNode* Find(std::string_view key) const;

    // What there has to be, and the value as the asked kind; otherwise an error with the place.
    const ContentNode& At(std::string_view key) const;
    double Number() const;
    int Integer() const;
    bool Bool() const;
    const std::string& Text() const;
    const std::vector<ContentNode>& List() const;
    const std::vector<Entry>& Object() const;

    [[noreturn]] void Fail(std::string_view expected) const;
};

struct ContentNode::Entry {
    std::string first;
    ContentNode second;
};

}  // namespace engine
