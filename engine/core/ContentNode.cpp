#include "engine/core/ContentNode.h"

#include <unicode/utf.h>

#include <charconv>
#include <cmath>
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
    return &*files.insert(file).first;
}

// Parses the text of a content file.
class Reader {
public:
    Reader(std::string_view text, const std::string* file) : text(text), file(file) {}

    ContentNode ReadAll() {
        ContentNode node = ReadValue(0);
        SkipWhitespace();
        if (at < text.size()) FailExpecting("the end of the file");
        return node;
    }

private:
    static constexpr int maxDepth = 100;

    [[noreturn]] void FailExpecting(std::string_view expected) const {
        ContentNode position;
        position.line = line;
        position.file = file;
        position.FailExpecting(expected);
    }

    void SkipWhitespace() {
        while (at < text.size()) {
            char c = text[at];
            if (c == '\n') ++line;
            if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
                ++at;
            } else if (text.substr(at, 2) == "//") {
                while (at < text.size() && text[at] != '\n') ++at;
            } else if (text.substr(at, 2) == "/*") {
                auto end = text.find("*/", at + 2);
                if (end == text.npos) FailExpecting("the end of the comment");
                for (; at < end + 2; ++at) line += text[at] == '\n';
            } else {
                return;
            }
        }
    }

    bool Consume(char c) {
        SkipWhitespace();
        if (at >= text.size() || text[at] != c) return false;
        ++at;
        return true;
    }

    ContentNode ReadValue(int depth) {
        SkipWhitespace();
        if (depth > maxDepth) FailExpecting("fewer levels of nesting");
        ContentNode node;
        node.line = line;
        node.file = file;
        if (at >= text.size()) FailExpecting("a value");
        char c = text[at];
        if (c == '{') {
            ReadObject(node, depth);
        } else if (c == '[') {
            ReadList(node, depth);
        } else if (c == '"') {
            node.kind = ContentNode::Kind::Text;
            node.text = ReadText();
        } else if (c == '-' || (c >= '0' && c <= '9')) {
            node.kind = ContentNode::Kind::Number;
            auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), node.number);
            if (error != std::errc()) FailExpecting("a number");
            at = end - text.data();
        } else if (ConsumeWord("true") || ConsumeWord("false")) {
            node.kind = ContentNode::Kind::Bool;
            node.boolean = c == 't';
        } else if (!ConsumeWord("null")) {
            FailExpecting("a value");
        }
        return node;
    }

    bool ConsumeWord(std::string_view word) {
        if (text.substr(at, word.size()) != word) return false;
        at += word.size();
        return true;
    }

    void ReadObject(ContentNode& node, int depth) {
        node.kind = ContentNode::Kind::Object;
        ++at;
        while (!Consume('}')) {
            if (at >= text.size() || text[at] != '"') FailExpecting("a name in quotes or }");
            std::string key = ReadText();
            if (node.Find(key)) FailExpecting("\"" + key + "\" only once");
            if (!Consume(':')) FailExpecting(": after \"" + key + "\"");
            node.entries.emplace_back(std::move(key), ReadValue(depth + 1));
            if (!Consume(',') && (SkipWhitespace(), at >= text.size() || text[at] != '}'))
                FailExpecting(", or }");
        }
    }

    void ReadList(ContentNode& node, int depth) {
        node.kind = ContentNode::Kind::List;
        ++at;
        while (!Consume(']')) {
            node.items.push_back(ReadValue(depth + 1));
            if (!Consume(',') && (SkipWhitespace(), at >= text.size() || text[at] != ']'))
                FailExpecting(", or ]");
        }
    }

    std::string ReadText() {
        std::string result;
        for (++at; at < text.size() && text[at] != '"'; ++at) {
            if (text[at] == '\n') FailExpecting("a closing quotation mark");
            if (text[at] != '\\') {
                result += text[at];
                continue;
            }
            if (++at >= text.size()) break;
            static constexpr std::string_view escapeLetters = "\"\\/bfnrt",
                                              escapedCharacters = "\"\\/\b\f\n\r\t";
            if (auto i = escapeLetters.find(text[at]); i != escapeLetters.npos) {
                result += escapedCharacters[i];
            } else if (text[at] == 'u') {
                AppendCodePoint(result, ReadCodePoint());
            } else {
                FailExpecting("a valid escape sequence");
            }
        }
        if (at >= text.size()) FailExpecting("a closing quotation mark");
        ++at;
        return result;
    }

    // Reads a \u escape sequence. Code points above U+FFFF, such as emoji, consist of two escape sequences (a
    // surrogate pair).
    UChar32 ReadCodePoint() {
        UChar32 codePoint = ReadHex();
        if (U16_IS_LEAD(codePoint) && text.substr(at + 1, 2) == "\\u") {
            at += 2;
            const UChar32 second = ReadHex();
            if (U16_IS_TRAIL(second)) codePoint = U16_GET_SUPPLEMENTARY(codePoint, second);
        }
        if (U_IS_SURROGATE(codePoint)) FailExpecting("both halves of a surrogate pair");
        return codePoint;
    }

    UChar32 ReadHex() {
        unsigned code = 0;  // unsigned, so from_chars rejects a minus sign
        auto digits = text.substr(at + 1, 4);
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
        if (error != std::errc() || end != digits.data() + 4) FailExpecting("four hexadecimal digits");
        at += 4;
        return static_cast<UChar32>(code);
    }

    static void AppendCodePoint(std::string& out, UChar32 codePoint) {
        char bytes[U8_MAX_LENGTH];
        int length = 0;
        U8_APPEND_UNSAFE(bytes, length, codePoint);
        out.append(bytes, length);
    }

    std::string_view text;
    const std::string* file;
    std::size_t at = 0;
    int line = 1;
};

}  // namespace

ContentNode ContentNode::Parse(std::string_view text, const std::string& file) {
    return Reader(text, Intern(file)).ReadAll();
}

const ContentNode* ContentNode::Find(std::string_view key) const {
    for (const Entry& entry : entries)
        if (entry.first == key) return &entry.second;
    return nullptr;
}

const ContentNode& ContentNode::At(std::string_view key) const {
    const ContentNode* value = Find(key);
    if (!value) FailExpecting('"' + std::string(key) + '"');
    return *value;
}

double ContentNode::Number() const {
    if (kind != Kind::Number) FailExpecting("a number");
    return number;
}

int ContentNode::Integer() const {
    if (kind != Kind::Number || number != std::floor(number) || std::abs(number) > 2147483647.0)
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

const std::vector<ContentNode>& ContentNode::List() const {
    if (kind != Kind::List) FailExpecting("a list");
    return items;
}

const std::vector<ContentNode::Entry>& ContentNode::Object() const {
    if (kind != Kind::Object) FailExpecting("an object in braces");
    return entries;
}

void ContentNode::FailExpecting(std::string_view expected) const {
    throw ContentError((file ? *file : std::string("content")) + ":" + std::to_string(line) + ": expected " +
                       std::string(expected));
}

}  // namespace engine
