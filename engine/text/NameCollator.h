#pragma once
#include <memory>
#include <string>

namespace engine {

// Compares names by the sorting rules of a language. For example, "Ägir" comes before "Berg" in German, and
// Traditional Chinese characters are sorted by their number of strokes.
class NameCollator {
public:
    explicit NameCollator(const std::string& languageCode);  // for example "de" or "zh_Hant"
    ~NameCollator();
    bool IsBefore(const std::string& a, const std::string& b) const;

private:
    struct Collator;
    // The ICU collator of the language. If it is null, the language isn't supported and names are compared
    // byte by byte.
    std::unique_ptr<Collator> collator;
};

}  // namespace engine
