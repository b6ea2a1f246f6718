#pragma once
#include <string>
#include <string_view>

namespace game {

// Proves who wrote a text: whoever has the key signs it, and no other key fits. Keys and signatures are
// Base64 texts.
struct Signature {
    static std::string NewKey();
    static std::string Sign(std::string_view text, std::string_view key);  // throws for what is no key
    static bool Verify(std::string_view text, std::string_view signature, std::string_view key);
};

}  // namespace game
