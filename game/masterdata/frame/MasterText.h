#pragma once
#include <string>
#include <string_view>

namespace flatbuffers {
class Table;
}

namespace game {

// A text of a master table: a plain string that also knows whether the table holds a text there at all.
class MasterText : public std::string {
public:
    MasterText() = default;
    MasterText(std::string text) : std::string(std::move(text)), isThere(true) {}
    MasterText(std::string_view text) : std::string(text), isThere(true) {}
    MasterText(const char* text) : std::string(text), isThere(true) {}

    bool HasValue() const { return isThere; }

private:
    bool isThere = false;
};

}  // namespace game
