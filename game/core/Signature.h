#pragma once
#include <string>
#include <string_view>

namespace game {

// Signs strings with Ed25519 and verifies their signatures. Both functions take the private key, from which
// the public key is derived. Keys and signatures are Base64-encoded.
struct Signature {
    static std::string NewKey();
    static std::string Sign(std::string_view text, std::string_view key);  // throws if the key is invalid
    static bool Verify(std::string_view text, std::string_view signature, std::string_view key);
};

}  // namespace game
