#pragma once
#include <memory>
#include <string>

namespace engine {

// Compares names by the sorting rules of a language: for example, "Ägir" comes before "Berg", and kanji are
// sorted by their strokes.
class NameCollator {
public:
    explicit NameCollator(const std::string& languageCode);  // "de", "zh_Hant"
    ~NameCollator();
    bool IsBefore(const std::string& a, const std::string& b) const;

private:
    struct Collator;
    std::unique_ptr<Collator> collator;  // null: names are compared byte by byte
};

}  // namespace engine
