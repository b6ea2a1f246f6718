#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Error in a content file. The message contains the file, the line and what was expected.
struct ContentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A value in a content file. Content files are JSON with comments and trailing commas. Each value stores its
// file and line for error messages. The JSON library doesn't provide these, so content files have their own
// parser.
class ContentNode {
public:
    enum class Kind { Null, Bool, Number, Text, List, Object };
    struct Entry;

    static ContentNode Parse(std::string_view text, const std::string& file);

    // The value is in the field that matches its kind: a number in `number`, a list in `items`, and so on.
    Kind kind = Kind::Null;
    bool boolean = false;
    double number = 0;
    std::string text;
    std::vector<ContentNode> items;
    std::vector<Entry> entries;  // key-value pairs of a JSON object, in file order
    int line = 0;
    const std::string* file = nullptr;  // interned file name, for error messages

    bool Is(Kind k) const { return kind == k; }
    const ContentNode* Find(std::string_view key) const;  // null if there is no entry with this key

    // `At` returns the entry with this key. The other functions return this value as the requested type. All
    // of them throw a ContentError if the key is missing or the value has another type.
    const ContentNode& At(std::string_view key) const;
    double Number() const;
    int Integer() const;
    bool Bool() const;
    const std::string& Text() const;
    const std::vector<ContentNode>& List() const;
    const std::vector<Entry>& Object() const;

    // Throws a ContentError for this value: "FILE:LINE: expected …".
    [[noreturn]] void FailExpecting(std::string_view expected) const;
};

struct ContentNode::Entry {
    std::string key;
    ContentNode value;
};

}  // namespace engine
