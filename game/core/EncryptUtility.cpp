#include "game/core/EncryptUtility.h"

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <memory>
#include <stdexcept>

#include "game/core/Debug.h"
#include "game/core/Utility.h"

namespace game {
namespace {

using Salt = std::array<std::uint8_t, EncryptUtility::ENCRYPT_RIJNDAEL_SALT_LENGTH>;

void Require(bool succeeded, const char* what) {
    if (!succeeded) throw std::runtime_error(std::string(what) + " failed");
}

template <class... Parts>
[[noreturn]] void FailDecoding(const Parts&... why) {
    Debug::LogWarning(why...);
    throw std::runtime_error("DecodeData fail");
}

std::string Hex(std::uint32_t value) { return Format("{0:x}", value); }

Bytes Digest(const EVP_MD* kind, ByteView data) {
    Bytes digest(EVP_MD_get_size(kind));
    Require(EVP_Digest(data.data(), data.size(), digest.data(), nullptr, kind, nullptr), "digest");
    return digest;
}

Bytes Checksum(ByteView data, CheckType type) {
    switch (type) {
        case CheckType::Non:
            return {};
        case CheckType::Sum:
            return EncryptUtility::GetBytes(EncryptUtility::CalcSum(data));
        case CheckType::Md5:
            return EncryptUtility::CalcMd5(data);
        case CheckType::Sha256:
            return EncryptUtility::CalcSha256(data);
    }
    throw std::runtime_error(Join("EncryptData wrong checkType=", static_cast<int>(type)));
}

// Returns random bytes between 0 and 254. The file format doesn't allow the value 255 in a salt.
Salt MakeSalt() {
    Salt salt;
    for (auto& byte : salt) do {
            Require(RAND_bytes(&byte, 1) == 1, "random number generator");
        } while (byte == 255);
    return salt;
}

void EncryptAndDecodeDataBitFlip(Bytes& bytes) {
    for (auto& byte : bytes) byte = ~byte;
}

void EncryptAndDecodeDataXorWithChangeSeed(Bytes& bytes, const Salt& salt) {
    std::uint8_t state = salt[0];
    for (auto& byte : bytes) {
        state = static_cast<std::uint8_t>(state * 141 + 59);
        byte ^= state;
    }
}

Bytes RunCipher(bool encrypt, ByteView input, const Bytes& key, const Bytes& iv) {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                            &EVP_CIPHER_CTX_free);
    Require(context &&
                EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), iv.data(), encrypt),
            "cipher");
    if (input.size() > INT32_MAX - 32) throw std::runtime_error("too much data for the cipher");
    Bytes output(input.size() + 32);
    int length = 0, finalLength = 0;
    Require(
        EVP_CipherUpdate(context.get(), output.data(), &length, input.data(), static_cast<int>(input.size())),
        "cipher");
    bool finished = EVP_CipherFinal_ex(context.get(), output.data() + length, &finalLength);
    ERR_clear_error();
    Require(finished, encrypt ? "encryption" : "decryption");
    output.resize(length + finalLength);
    return output;
}

Bytes RunRijndael(bool encrypt, ByteView input, const Salt& salt) {
    if (!EncryptUtility::EncryptPassphraseFunc) throw std::runtime_error("EncryptPassphraseFunc is not set");
    Bytes key, iv;
    EncryptUtility::GenerateKeyFromPassphrase(EncryptUtility::EncryptPassphraseFunc(), salt, 256, key, 128,
                                              iv);
    return RunCipher(encrypt, input, key, iv);
}

// Compresses data with Deflate, without a zlib header.
Bytes Deflate(const Bytes& input) {
    z_stream stream{};
    Require(
        deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) == Z_OK,
        "compression");
    Bytes output(deflateBound(&stream, input.size()));
    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    stream.next_out = output.data();
    stream.avail_out = static_cast<uInt>(output.size());
    int result = deflate(&stream, Z_FINISH);
    output.resize(stream.total_out);
    deflateEnd(&stream);
    Require(result == Z_STREAM_END, "compression");
    return output;
}

Bytes Inflate(const Bytes& input) {
    z_stream stream{};
    Require(inflateInit2(&stream, -MAX_WBITS) == Z_OK, "decompression");
    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    Bytes output;
    int result = Z_OK;
    while (result == Z_OK) {
        std::array<std::uint8_t, 10240> part;
        stream.next_out = part.data();
        stream.avail_out = part.size();
        result = inflate(&stream, Z_NO_FLUSH);
        output.insert(output.end(), part.begin(), part.end() - stream.avail_out);
    }
    inflateEnd(&stream);
    Require(result == Z_STREAM_END, "decompression");
    return output;
}

Bytes Encrypt(Bytes bytes, EncryptType encryptType, CompressType compressType, Salt& salt) {
    switch (encryptType) {
        case EncryptType::Non:
            return bytes;
        case EncryptType::BitFlip:
            EncryptAndDecodeDataBitFlip(bytes);
            return bytes;
        case EncryptType::XorWithChangeSeed:
            salt = MakeSalt();
            EncryptAndDecodeDataXorWithChangeSeed(bytes, salt);
            return bytes;
        case EncryptType::Rijndael:
            salt = MakeSalt();
            if (compressType == CompressType::Deflate)
                bytes = Deflate(bytes);
            else if (compressType != CompressType::Non)
                throw std::runtime_error(
                    Join("EncryptData wrong compressType=", static_cast<int>(compressType)));
            return RunRijndael(true, bytes, salt);
    }
    throw std::runtime_error(Join("EncryptData wrong encryptType=", static_cast<int>(encryptType)));
}

Bytes Decrypt(ByteView payload, EncryptType encryptType, CompressType compressType, const Salt& salt) {
    Bytes bytes;
    switch (encryptType) {
        case EncryptType::Non:
            return {payload.begin(), payload.end()};
        case EncryptType::BitFlip:
            bytes.assign(payload.begin(), payload.end());
            EncryptAndDecodeDataBitFlip(bytes);
            return bytes;
        case EncryptType::XorWithChangeSeed:
            bytes.assign(payload.begin(), payload.end());
            EncryptAndDecodeDataXorWithChangeSeed(bytes, salt);
            return bytes;
        case EncryptType::Rijndael:
            bytes = RunRijndael(false, payload, salt);
            if (compressType == CompressType::Deflate) return Inflate(bytes);
            if (compressType != CompressType::Non)
                FailDecoding("DecodeData wrong compressType=", static_cast<int>(compressType));
            return bytes;
    }
    FailDecoding("DecodeData wrong encryptType=", static_cast<int>(encryptType));
}

std::size_t ChecksumSize(CheckType type) {
    switch (type) {
        case CheckType::Non:
            return 0;
        case CheckType::Sum:
            return 4;
        case CheckType::Md5:
            return 16;
        case CheckType::Sha256:
            return 32;
    }
    FailDecoding("DecodeData wrong checkType=", static_cast<int>(type));
}

// Verifies the checksum at the start of the data and returns the remaining data. Throws if the checksum
// doesn't match.
Bytes Verify(const Bytes& bytes, CheckType type) {
    std::size_t size = ChecksumSize(type);
    if (bytes.size() < size) FailDecoding("DecodeData wrong size data=", size, " file=", bytes.size());
    ByteView stored(bytes.data(), size), data(bytes.data() + size, bytes.size() - size);
    Bytes computed = Checksum(data, type);
    if (!std::equal(stored.begin(), stored.end(), computed.begin(), computed.end())) {
        if (type == CheckType::Sum) {
            std::int64_t at = 0, from = 0;
            FailDecoding("DecodeData wrong sum data=0x",
                         Hex(EncryptUtility::GetValue<std::uint32_t>(stored, at)), " file=0x",
                         Hex(EncryptUtility::GetValue<std::uint32_t>(computed, from)));
        }
        FailDecoding("DecodeData wrong hash data=[", Utility::BytesToHexString(stored), "] file=[",
                     Utility::BytesToHexString(computed), "]");
    }
    return {data.begin(), data.end()};
}

}  // namespace

Bytes EncryptUtility::EncryptData(ByteView data, EncryptType encryptType, CheckType checkType,
                                  CompressType compressType) {
    Bytes payload = Checksum(data, checkType);
    payload.insert(payload.end(), data.begin(), data.end());
    if (encryptType != EncryptType::Rijndael && compressType != CompressType::Non)
        throw std::runtime_error(Join("EncryptData not match compressType=", static_cast<int>(compressType),
                                      " encryptType=", static_cast<int>(encryptType)));
    Salt salt{};
    payload = Encrypt(std::move(payload), encryptType, compressType, salt);

    Bytes container;
    container.reserve(32 + payload.size());
    auto append = [&](const auto& bytes) { container.insert(container.end(), bytes.begin(), bytes.end()); };
    append(GetBytes(ENCRYPT_HEAD_MAGIC));
    append(GetBytes(ENCRYPT_HEAD_VERSION));
    append(GetBytes(static_cast<std::int32_t>(payload.size())));
    container.push_back(static_cast<std::uint8_t>(compressType));
    container.resize(container.size() + ENCRYPT_HEAD_RESERVE_LENGTH);
    append(salt);
    append(payload);
    return container;
}

Bytes EncryptUtility::DecodeData(ByteView container, EncryptType encryptType, CheckType checkType) {
    std::int64_t at = 0;
    auto magic = GetValue<std::int32_t>(container, at);
    if (magic != ENCRYPT_HEAD_MAGIC)
        FailDecoding("DecodeData wrong magic 0x", Hex(magic), " != 0x", Hex(ENCRYPT_HEAD_MAGIC));
    auto version = GetValue<std::int32_t>(container, at);
    if (version != ENCRYPT_HEAD_VERSION)
        FailDecoding("DecodeData wrong version 0x", Hex(version), " != 0x", Hex(ENCRYPT_HEAD_VERSION));
    auto length = GetValue<std::int32_t>(container, at);
    auto compressType = static_cast<CompressType>(GetValue<std::uint8_t>(container, at));
    at += ENCRYPT_HEAD_RESERVE_LENGTH;
    Salt salt;
    for (auto& byte : salt) byte = GetValue<std::uint8_t>(container, at);
    ByteView payload = container.subspan(at);
    if (length < 0 || payload.size() != static_cast<std::size_t>(length))
        FailDecoding("DecodeData wrong size data=", length, " file=", payload.size());
    return Verify(Decrypt(payload, encryptType, compressType, salt), checkType);
}

std::int32_t EncryptUtility::CalcSum(ByteView data) {
    std::uint32_t sum = 0;
    for (std::uint8_t byte : data) sum += byte;
    return static_cast<std::int32_t>(sum);
}

Bytes EncryptUtility::CalcMd5(ByteView data) { return Digest(EVP_md5(), data); }
Bytes EncryptUtility::CalcSha256(ByteView data) { return Digest(EVP_sha256(), data); }

void EncryptUtility::GenerateKeyFromPassphrase(std::string_view passphrase, ByteView salt, int keySize,
                                               Bytes& key, int blockSize, Bytes& iv) {
    if (salt.size() < 8) throw std::runtime_error(Join("wrong salt length=", salt.size()));
    Bytes derived(keySize / 8 + blockSize / 8);
    Require(PKCS5_PBKDF2_HMAC(passphrase.data(), static_cast<int>(passphrase.size()), salt.data(),
                              static_cast<int>(salt.size()), 1000, EVP_sha1(),
                              static_cast<int>(derived.size()), derived.data()),
            "key derivation");
    key.assign(derived.begin(), derived.begin() + keySize / 8);
    iv.assign(derived.begin() + keySize / 8, derived.end());
}

std::string EncryptUtility::DecodeMasterData(std::string_view text, std::string_view passphrase) {
    try {
        Bytes compressed(text.size() / 4 * 3 + 3);
        int size = EVP_DecodeBlock(compressed.data(), reinterpret_cast<const unsigned char*>(text.data()),
                                   static_cast<int>(text.size()));
        Require(size >= 0, "Base64");
        compressed.resize(size - (text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0));
        Bytes plain = Inflate(
            RunCipher(false, compressed, CalcSha256(AsBytes(passphrase)), CalcMd5(AsBytes(passphrase))));
        return {plain.begin(), plain.end()};
    } catch (const std::exception& error) {
        Debug::LogWarning("DecodeMasterData fail e=", error.what());
        throw;
    }
}

void EncryptUtility::RequireSize(ByteView bytes, std::int64_t position, std::size_t size) {
    if (position < 0 || static_cast<std::uint64_t>(position) > bytes.size() || bytes.size() - position < size)
        throw std::out_of_range("unexpected end of data");
}

}  // namespace game
