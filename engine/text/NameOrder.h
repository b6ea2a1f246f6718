#pragma once
#include <memory>
#include <string>

namespace engine {

// Compares names as a dictionary of that language does: "Ägir" before "Berg", kanji by their strokes.
class NameOrder {
public:
    explicit NameOrder(const std::string& languageCode);  // "de", "zh_Hant"
    ~NameOrder();
    bool IsBefore(const std::string& a, const std::string& b) const;

private:
    struct Collator;
    std::unique_ptr<Collator> collator;  // none: by their letters' numbers
};

}  // namespace engine
