#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/File.h"

namespace game {

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;
using engine::AsBytes;

enum class EncryptType : std::uint8_t { Non = 0, BitFlip = 10, XorWithChangeSeed = 11, Rijndael = 100 };
enum class CheckType : std::uint8_t { Non = 0, Sum = 10, Md5 = 100, Sha256 = 110 };
enum class CompressType : std::uint8_t { Non = 0, Deflate = 10 };

// Encrypts and decrypts local files. A file consists of a 32-byte header, a checksum and the data. The header
// doesn't store the encryption and checksum types, so pass the same ones to DecodeData as to EncryptData. All
// functions throw on errors.
struct EncryptUtility {
    static constexpr EncryptType DEFAULT_ENCRYPT_TYPE = EncryptType::Rijndael;
    static constexpr CheckType DEFAULT_CHECK_TYPE = CheckType::Sha256;
    static constexpr CompressType DEFAULT_COMPRESS_TYPE = CompressType::Non;
    // The bytes "DATA" at the start of each encrypted file.
    static constexpr std::int32_t ENCRYPT_HEAD_MAGIC = 0x41544144;
    static constexpr std::int32_t ENCRYPT_HEAD_VERSION = 1;
    static constexpr int ENCRYPT_HEAD_RESERVE_LENGTH = 11;
    static constexpr int ENCRYPT_RIJNDAEL_SALT_LENGTH = 8;

    // Returns the passphrase for EncryptType::Rijndael. Set this function before reading or writing files of
    // this type.
    static inline std::function<std::string()> EncryptPassphraseFunc;

    static Bytes EncryptData(ByteView data, EncryptType encryptType = DEFAULT_ENCRYPT_TYPE,
                             CheckType checkType = DEFAULT_CHECK_TYPE,
                             CompressType compressType = DEFAULT_COMPRESS_TYPE);
    static Bytes DecodeData(ByteView container, EncryptType encryptType = DEFAULT_ENCRYPT_TYPE,
                            CheckType checkType = DEFAULT_CHECK_TYPE);

    static std::int32_t CalcSum(ByteView data);
    static Bytes CalcMd5(ByteView data);
    static Bytes CalcSha256(ByteView data);

    // Derives an encryption key and an initialization vector from a passphrase with PBKDF2. Sizes are in
    // bits.
    static void GenerateKeyFromPassphrase(std::string_view passphrase, ByteView salt, int keySize, Bytes& key,
                                          int blockSize, Bytes& iv);

    // Decodes a string that was compressed with Deflate, then encrypted with AES, and then encoded as Base64.
    static std::string DecodeMasterData(std::string_view text, std::string_view passphrase);

    // Convert integers to and from little-endian bytes. GetValue reads at `position` and advances it.
    template <class T>
    requires std::integral<T>
    static Bytes GetBytes(T value) {
        Bytes bytes(sizeof(T));
        for (std::size_t i = 0; i < sizeof(T); ++i) bytes[i] = static_cast<std::uint8_t>(value >> (8 * i));
        return bytes;
    }
    template <class T>
    requires std::integral<T>
    static T GetValue(ByteView bytes, std::int64_t& position) {
        RequireSize(bytes, position, sizeof(T));
        std::uint64_t value = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i) value |= std::uint64_t(bytes[position + i]) << (8 * i);
        position += sizeof(T);
        return static_cast<T>(value);
    }

private:
    static void RequireSize(ByteView bytes, std::int64_t position, std::size_t size);
};

}  // namespace game
