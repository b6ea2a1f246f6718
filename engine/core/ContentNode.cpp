/*
 * Parses JSON-like text with comments and trailing commas into a tree of nodes, and gives checked
 * access to their values. Parse runs a recursive-descent parser: ReadValue looks at the next
 * character and picks the reader for that kind of value, and objects and lists call it again for
 * their contents. The parser counts lines as it moves on and stores file and line in each node.
 * Errors in the syntax and wrong kinds found later by the accessors therefore go through the same
 * FailExpecting, which throws a ContentError with that location.
 */
#include "engine/core/ContentNode.h"

#include <unicode/utf.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <mutex>
#include <set>

namespace engine {
namespace {

// Returns a permanent copy of a file name, which content nodes can point to. Thread-safe, because downloaded
// files are parsed on worker threads.
const std::string* Intern(const std::string& file) {
    static std::mutex mutex;
    static std::set<std::string> files;
    std::lock_guard lock(mutex);
    // Elements of a std::set keep their address when others are inserted, so the pointer stays
    // valid. For a known name, `insert` returns the existing element.
    return &*files.insert(file).first;
}

// Parses the text of a content file.
class ContentParser {
public:
    ContentParser(std::string_view text, const std::string* file) : text(text), file(file) {}

    ContentNode ReadAll() {
        ContentNode node = ReadValue(0);
        SkipWhitespace();
        // Only whitespace and comments may follow the single top-level value.
        if (position < text.size()) FailExpecting("the end of the file");
        return node;
    }

private:
    // Limits the recursion, so that deeply nested content ends in an error instead of a stack
    // overflow.
    static constexpr int maxDepth = 100;

    // Borrows the error message of ContentNode, with the line that the parser has reached.
    [[noreturn]] void FailExpecting(std::string_view expected) const {
        ContentNode invalidNode;
        invalidNode.line = line;
        invalidNode.file = file;
        invalidNode.FailExpecting(expected);
    }

    void SkipWhitespace() {
        while (position < text.size()) {
            const char c = text[position];
            if (c == '\n') {
                ++line;
                ++position;
            } else if (c == ' ' || c == '\t' || c == '\r') {
                ++position;
            } else if (text.substr(position, 2) == "//") {
                // Stops on the line break itself, so the loop counts it in its next round. In the
                // last line, `find` returns npos and `min` turns that into the end of the text.
                position = std::min(text.find('\n', position), text.size());
            } else if (text.substr(position, 2) == "/*") {
                SkipBlockComment();
            } else {
                return;
            }
        }
    }

    void SkipBlockComment() {
        const std::size_t end = text.find("*/", position + 2);
        if (end == text.npos) FailExpecting("the end of the comment");
        line += static_cast<int>(std::count(text.begin() + position, text.begin() + end, '\n'));
        position = end + 2;
    }

    bool IsAt(char c) const { return position < text.size() && text[position] == c; }

    // Skips whitespace and then this character. Returns false if another character follows the whitespace.
    bool Consume(char c) {
        // The whitespace stays skipped even if the result is false. ReadObject and ConsumeComma
        // rely on this when they call IsAt right afterwards.
        SkipWhitespace();
        if (!IsAt(c)) return false;
        ++position;
        return true;
    }

    ContentNode ReadValue(int depth) {
        SkipWhitespace();
        if (depth > maxDepth) FailExpecting("fewer levels of nesting");
        if (position >= text.size()) FailExpecting("a value");

        ContentNode node;
        node.line = line;
        node.file = file;
        const char c = text[position];
        if (c == '{') {
            ReadObject(node, depth);
        } else if (c == '[') {
            ReadList(node, depth);
        } else if (c == '"') {
            node.kind = ContentNode::Kind::Text;
            node.text = ReadText();
        } else if (c == '-' || (c >= '0' && c <= '9')) {
            node.kind = ContentNode::Kind::Number;
            node.number = ReadNumber();
        } else if (ConsumeWord("true")) {
            node.kind = ContentNode::Kind::Bool;
            node.boolean = true;
        } else if (ConsumeWord("false")) {
            node.kind = ContentNode::Kind::Bool;
        } else if (!ConsumeWord("null")) {
            FailExpecting("a value");
        }
        return node;
    }

    // Doesn't check what follows the word. In "truex", the word is accepted, and the "x" then
    // fails in ConsumeComma or ReadAll.
    bool ConsumeWord(std::string_view word) {
        if (text.substr(position, word.size()) != word) return false;
        position += word.size();
        return true;
    }

    void ReadObject(ContentNode& node, int depth) {
        node.kind = ContentNode::Kind::Object;
        ++position;  // the opening brace
        // Checking for the closing brace before each entry accepts both an empty object and a
        // comma after the last entry.
        while (!Consume('}')) {
            if (!IsAt('"')) FailExpecting("a name in quotes or }");
            std::string key = ReadText();
            if (node.Find(key)) FailExpecting("\"" + key + "\" only once");
            if (!Consume(':')) FailExpecting(": after \"" + key + "\"");
            // Entries keep the order of the file.
            node.entries.emplace_back(std::move(key), ReadValue(depth + 1));
            ConsumeComma('}');
        }
    }

    void ReadList(ContentNode& node, int depth) {
        node.kind = ContentNode::Kind::List;
        ++position;  // the opening bracket
        while (!Consume(']')) {
            node.items.push_back(ReadValue(depth + 1));
            ConsumeComma(']');
        }
    }

    // Skips the comma after an entry. It is optional before the closing bracket.
    void ConsumeComma(char closingBracket) {
        const int entryLine = line;
        if (Consume(',') || IsAt(closingBracket)) return;
        line = entryLine;  // the comma is missing there, not on the next entry's line
        FailExpecting(std::string(", or ") + closingBracket);
    }

    double ReadNumber() {
        double number = 0;
        const auto [end, error] = std::from_chars(text.data() + position, text.data() + text.size(), number);
        // Also fails for numbers that are out of range for a double.
        if (error != std::errc()) FailExpecting("a number");
        position = end - text.data();
        return number;
    }

    std::string ReadText() {
        std::string decoded;
        ++position;  // the opening quotation mark
        while (!IsAt('"')) {
            // A text can't span lines, so a forgotten quotation mark is reported on its own line.
            // IsAt is false at the end of the text, so this check also ends the loop there.
            if (position >= text.size() || text[position] == '\n') FailExpecting("a closing quotation mark");
            const char c = text[position];
            ++position;
            if (c == '\\')
                ReadEscapeSequence(decoded);
            else
                decoded += c;
        }
        ++position;  // the closing quotation mark
        return decoded;
    }

    // Reads the rest of an escape sequence, after the backslash, and appends its character to `decoded`.
    void ReadEscapeSequence(std::string& decoded) {
        if (position >= text.size()) FailExpecting("a closing quotation mark");
        const char letter = text[position];
        ++position;
        if (letter == 'u') {
            AppendCodePoint(decoded, ReadCodePoint());
            return;
        }

        // The two strings run in parallel: 'n' is at index 5 of the first, and the line feed is at
        // index 5 of the second. A new escape needs its entry at the same place in both.
        static constexpr std::string_view letters = "\"\\/bfnrt", characters = "\"\\/\b\f\n\r\t";
        const std::size_t index = letters.find(letter);
        if (index == letters.npos) FailExpecting("a valid escape sequence");
        decoded += characters[index];
    }

    // Reads the digits of a \u escape sequence. Code points above U+FFFF, such as emoji, consist of two
    // escape sequences (a surrogate pair).
    UChar32 ReadCodePoint() {
        UChar32 codePoint = ReadHex();
        if (U16_IS_LEAD(codePoint) && text.substr(position, 2) == "\\u") {
            position += 2;
            const UChar32 second = ReadHex();
            if (U16_IS_TRAIL(second)) codePoint = U16_GET_SUPPLEMENTARY(codePoint, second);
        }
        if (U_IS_SURROGATE(codePoint)) FailExpecting("both halves of a surrogate pair");
        return codePoint;
    }

    UChar32 ReadHex() {
        unsigned code = 0;  // unsigned, so from_chars rejects a minus sign
        const std::string_view digits = text.substr(position, 4);
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
        // Comparing the end rejects fewer than four digits, whether another character or the end
        // of the text cuts them short.
        if (error != std::errc() || end != digits.data() + 4) FailExpecting("four hexadecimal digits");
        position += 4;
        return static_cast<UChar32>(code);
    }

    static void AppendCodePoint(std::string& out, UChar32 codePoint) {
        char bytes[U8_MAX_LENGTH];
        int length = 0;
        // This macro doesn't check its input. It depends on ReadCodePoint, which lets no
        // surrogates through and can't produce more than U+10FFFF.
        U8_APPEND_UNSAFE(bytes, length, codePoint);
        out.append(bytes, length);
    }

    std::string_view text;
    const std::string* file;
    std::size_t position = 0;
    int line = 1;
};

}  // namespace

// The nodes copy their strings, so `text` is needed only during this call.
ContentNode ContentNode::Parse(std::string_view text, const std::string& file) {
    return ContentParser(text, Intern(file)).ReadAll();
}

// Searches linearly and returns null if the key is absent. The pointer leads into this node, so it
// must not outlive it.
const ContentNode* ContentNode::Find(std::string_view key) const {
    for (const Entry& entry : entries)
        if (entry.key == key) return &entry.value;
    return nullptr;
}

const ContentNode& ContentNode::At(std::string_view key) const {
    const ContentNode* value = Find(key);
    // Reports the line on which this object starts, since a missing entry has no line of its own.
    if (!value) FailExpecting('"' + std::string(key) + '"');
    return *value;
}

double ContentNode::Number() const {
    if (kind != Kind::Number) FailExpecting("a number");
    return number;
}

int ContentNode::Integer() const {
    // The range is checked before the cast, because converting a double that doesn't fit into an
    // int is undefined. 2.5 and 2147483648 are rejected, and so is -2147483648, because the limit
    // applies to the absolute value.
    if (kind != Kind::Number || number != std::floor(number) ||
        std::abs(number) > std::numeric_limits<int>::max())
        FailExpecting("a whole number");
    return static_cast<int>(number);
}

bool ContentNode::Bool() const {
    if (kind != Kind::Bool) FailExpecting("true or false");
    return boolean;
}

const std::string& ContentNode::Text() const {
    if (kind != Kind::Text) FailExpecting("a string");
    return text;
}

// Returns a reference to the node's own items, so the node must outlive a loop over them.
const std::vector<ContentNode>& ContentNode::List() const {
    if (kind != Kind::List) FailExpecting("a list");
    return items;
}

const std::vector<ContentNode::Entry>& ContentNode::Object() const {
    if (kind != Kind::Object) FailExpecting("an object in braces");
    return entries;
}

// Produces messages such as "intro.clip:7: expected a number". Nodes without a file use "content"
// in its place.
void ContentNode::FailExpecting(std::string_view expected) const {
    throw ContentError((file ? *file : std::string("content")) + ":" + std::to_string(line) + ": expected " +
                       std::string(expected));
}

}  // namespace engine
