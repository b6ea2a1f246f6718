/*
 * Creates Ed25519 keys, signs text and checks signatures through OpenSSL, with keys and signatures
 * passed as Base64 text. Signing and verifying rebuild the key object from its 32 raw bytes on
 * each call, so no state is kept between calls. Failures to create or read a key, or to sign,
 * throw; a signature that doesn't match only yields false.
 */
#include "game/core/Signature.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "game/core/EncryptUtility.h"

namespace game {
namespace {

constexpr std::size_t keySize = 32, signatureSize = 64;

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

void ThrowUnless(bool succeeded, const char* what) {
    if (!succeeded) throw std::runtime_error(std::string("signature: ") + what);
}

std::string Encode(ByteView bytes) {
    // Base64 turns each started group of 3 bytes into 4 characters: 32 bytes give 44, and 64 give
    // 88. EVP_EncodeBlock also writes a terminating zero, which lands on the string's own
    // terminator.
    std::string text(4 * ((bytes.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(),
                    static_cast<int>(bytes.size()));
    return text;
}

// Decodes a Base64 string that contains `size` bytes. Returns an empty vector if the string is invalid or has
// the wrong length.
Bytes Decode(std::string_view text, std::size_t size) {
    if (text.size() != 4 * ((size + 2) / 3)) return {};
    // EVP_DecodeBlock counts padding as zero bytes, so 44 characters fill 33 bytes although a key
    // has 32. The buffer needs room for the extra byte until resize cuts it off.
    Bytes bytes(text.size() / 4 * 3);
    const ByteView encoded = AsBytes(text);
    if (EVP_DecodeBlock(bytes.data(), encoded.data(), static_cast<int>(encoded.size())) < 0) return {};
    bytes.resize(size);
    return bytes;
}

Key ReadKey(std::string_view text) {
    const Bytes bytes = Decode(text, keySize);
    ThrowUnless(!bytes.empty(), "invalid key");
    Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, bytes.data(), bytes.size()),
            EVP_PKEY_free);
    ThrowUnless(key != nullptr, "invalid key");
    return key;
}

}  // namespace

std::string Signature::NewKey() {
    const Key key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), EVP_PKEY_free);
    Bytes bytes(keySize);
    std::size_t size = bytes.size();
    const bool isGenerated = key && EVP_PKEY_get_raw_private_key(key.get(), bytes.data(), &size) == 1;
    ThrowUnless(isGenerated, "key generation failed");
    return Encode(bytes);
}

std::string Signature::Sign(std::string_view text, std::string_view key) {
    const Key signingKey = ReadKey(key);
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const ByteView content = AsBytes(text);
    Bytes signature(signatureSize);
    std::size_t size = signature.size();
    // Ed25519 does its own hashing, so no digest is named, and the whole text must be passed in a
    // single call.
    const bool isSigned =
        EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, signingKey.get()) == 1 &&
        EVP_DigestSign(context.get(), signature.data(), &size, content.data(), content.size()) == 1;
    ThrowUnless(isSigned, "signing failed");
    return Encode(signature);
}

bool Signature::Verify(std::string_view text, std::string_view signature, std::string_view key) {
    const Bytes decoded = Decode(signature, signatureSize);
    // A malformed signature counts as a mismatch, while an invalid key makes ReadKey throw.
    if (decoded.empty()) return false;

    const Key signingKey = ReadKey(key);
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    const bool isReady =
        EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, signingKey.get()) == 1;
    if (!isReady) return false;
    const ByteView content = AsBytes(text);
    return EVP_DigestVerify(context.get(), decoded.data(), decoded.size(), content.data(), content.size()) ==
           1;
}

}  // namespace game
