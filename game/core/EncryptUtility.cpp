/*
 * Packs bytes into a container that can be checksummed, compressed and encrypted, and unpacks them
 * again. EncryptData puts a checksum before the data, transforms both together and adds the
 * header. DecodeData checks the header, reverses the transformation and then verifies the
 * checksum. The header carries the salt, because decoding needs it to rebuild the same XOR
 * sequence or the same key. EncryptPassphraseFunc must be set before Rijndael is used in either
 * direction. DecodeMasterData takes a separate path for Base64 text, without header, salt or
 * checksum.
 */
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

enum class CipherDirection { Decrypt, Encrypt };

// Deflate and Inflate must use the same value, or inflate would look for a zlib header that isn't
// there.
constexpr int rawDeflate = -MAX_WBITS;  // makes zlib omit its header

void Require(bool succeeded, const char* what) {
    if (!succeeded) throw std::runtime_error(std::string(what) + " failed");
}

// Writes the details to the log, but throws the same short message for each cause. Because it
// never returns, functions can end with a call to it instead of a return statement.
template <class... Parts>
[[noreturn]] void FailDecoding(const Parts&... why) {
    Debug::LogWarning(why...);
    throw std::runtime_error("DecodeData fail");
}

std::string Hex(std::uint32_t value) { return Format("{0:x}", value); }

// The buffer gets its full size first (16 bytes for MD5, 32 for SHA-256), so the length that
// EVP_Digest could report isn't needed.
Bytes Digest(const EVP_MD* algorithm, ByteView data) {
    Bytes digest(EVP_MD_get_size(algorithm));
    Require(EVP_Digest(data.data(), data.size(), digest.data(), nullptr, algorithm, nullptr), "digest");
    return digest;
}

// The length of each result must match ChecksumSize, which tells the decoder where the data
// begins.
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
    constexpr std::uint8_t forbidden = 255;
    Salt salt;
    for (std::uint8_t& byte : salt) {
        byte = forbidden;
        // Draws again whenever the result is 255, about once in 256 draws. Starting with the
        // forbidden value makes the loop run at least once.
        while (byte == forbidden) {
            const bool isGenerated = RAND_bytes(&byte, 1) == 1;
            Require(isGenerated, "random number generator");
        }
    }
    return salt;
}

// The next two functions encrypt and decrypt: applying them a second time restores the original bytes.
void EncryptAndDecodeDataBitFlip(Bytes& bytes) {
    for (auto& byte : bytes) byte = ~byte;
}

void EncryptAndDecodeDataXorWithChangeSeed(Bytes& bytes, const Salt& salt) {
    // A pseudorandom sequence that starts with the salt. Its constants are part of the file format.
    std::uint8_t random = salt[0];
    for (auto& byte : bytes) {
        // The cast keeps the low 8 bits. If salt[0] is 1, the first value is 1 * 141 + 59 = 200,
        // and the next is 28259 modulo 256 = 99. The sequence doesn't depend on the data, so both
        // directions produce the same one.
        random = static_cast<std::uint8_t>(random * 141 + 59);
        byte ^= random;
    }
}

// Runs AES-256 in CBC mode. The key must have 32 bytes and the IV 16, because OpenSSL gets only
// pointers and reads these fixed lengths.
Bytes RunCipher(CipherDirection direction, ByteView input, const Bytes& key, const Bytes& iv) {
    const bool encrypts = direction == CipherDirection::Encrypt;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    const bool isReady = context && EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(),
                                                      iv.data(), encrypts);
    Require(isReady, "cipher");

    // Encryption pads the input to the next multiple of 16, and adds a whole block if it already
    // is one: 5 bytes become 16, and 16 become 32. The check below also keeps the sizes within the
    // int that OpenSSL expects.
    constexpr int maxPadding = 32;
    if (input.size() > INT32_MAX - maxPadding) throw std::runtime_error("too much data for the cipher");
    Bytes output(input.size() + maxPadding);
    int length = 0;
    const bool isProcessed =
        EVP_CipherUpdate(context.get(), output.data(), &length, input.data(), static_cast<int>(input.size()));
    Require(isProcessed, "cipher");

    int finalLength = 0;
    // Writes the last block after the bytes from EVP_CipherUpdate. When decrypting, this step
    // checks the padding, so a wrong key or damaged data usually fails here.
    const bool isFinished = EVP_CipherFinal_ex(context.get(), output.data() + length, &finalLength);
    // OpenSSL queues errors per thread. Clearing the queue before throwing keeps this failure from
    // showing up in a later, unrelated call.
    ERR_clear_error();
    Require(isFinished, encrypts ? "encryption" : "decryption");
    output.resize(length + finalLength);
    return output;
}

// Derives the key and the IV again on each call. Decryption gets the same pair only with the same
// passphrase and the salt from the file's header.
Bytes RunRijndael(CipherDirection direction, ByteView input, const Salt& salt) {
    if (!EncryptUtility::EncryptPassphraseFunc) throw std::runtime_error("EncryptPassphraseFunc is not set");
    constexpr int keyBits = 256;
    constexpr int blockBits = 128;
    Bytes key, iv;
    EncryptUtility::GenerateKeyFromPassphrase(EncryptUtility::EncryptPassphraseFunc(), salt, keyBits, key,
                                              blockBits, iv);
    return RunCipher(direction, input, key, iv);
}

Bytes Deflate(const Bytes& input) {
    constexpr int defaultMemoryLevel = 8;
    z_stream stream{};
    const bool isStarted = deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, rawDeflate,
                                        defaultMemoryLevel, Z_DEFAULT_STRATEGY) == Z_OK;
    Require(isStarted, "compression");

    // deflateBound returns the largest possible compressed size, so a single call with Z_FINISH is
    // enough. Any result other than Z_STREAM_END is a failure.
    Bytes output(deflateBound(&stream, input.size()));
    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    stream.next_out = output.data();
    stream.avail_out = static_cast<uInt>(output.size());
    const bool isComplete = deflate(&stream, Z_FINISH) == Z_STREAM_END;
    output.resize(stream.total_out);
    // Frees the stream before Require can throw, since z_stream has no destructor.
    deflateEnd(&stream);
    Require(isComplete, "compression");
    return output;
}

// The original size isn't stored, so the output grows in parts of up to 10240 bytes. For example,
// 25000 bytes arrive as 10240, 10240 and 4520.
Bytes Inflate(const Bytes& input) {
    z_stream stream{};
    const bool isStarted = inflateInit2(&stream, rawDeflate) == Z_OK;
    Require(isStarted, "decompression");

    stream.next_in = const_cast<Bytef*>(input.data());
    stream.avail_in = static_cast<uInt>(input.size());
    Bytes output;
    int status = Z_OK;
    while (status == Z_OK) {
        std::array<std::uint8_t, 10240> part;
        stream.next_out = part.data();
        stream.avail_out = part.size();
        // If the input is cut off, inflate can make no more progress and returns Z_BUF_ERROR. That
        // ends the loop, and the check after it throws.
        status = inflate(&stream, Z_NO_FLUSH);
        output.insert(output.end(), part.begin(), part.end() - stream.avail_out);
    }
    inflateEnd(&stream);
    Require(status == Z_STREAM_END, "decompression");
    return output;
}

bool UsesSalt(EncryptType type) {
    return type == EncryptType::XorWithChangeSeed || type == EncryptType::Rijndael;
}

Bytes Encrypt(Bytes bytes, EncryptType encryptType, CompressType compressType, const Salt& salt) {
    switch (encryptType) {
        case EncryptType::Non:
            return bytes;
        case EncryptType::BitFlip:
            EncryptAndDecodeDataBitFlip(bytes);
            return bytes;
        case EncryptType::XorWithChangeSeed:
            EncryptAndDecodeDataXorWithChangeSeed(bytes, salt);
            return bytes;
        case EncryptType::Rijndael:
            // Compression has to come before encryption, because encrypted bytes have no patterns
            // left to compress.
            if (compressType == CompressType::Deflate)
                bytes = Deflate(bytes);
            else if (compressType != CompressType::Non)
                throw std::runtime_error(
                    Join("EncryptData wrong compressType=", static_cast<int>(compressType)));
            return RunRijndael(CipherDirection::Encrypt, bytes, salt);
    }
    throw std::runtime_error(Join("EncryptData wrong encryptType=", static_cast<int>(encryptType)));
}

// Reverses Encrypt. The compression type matters only for Rijndael, the one type that EncryptData
// lets callers combine with compression.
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
            bytes = RunRijndael(CipherDirection::Decrypt, payload, salt);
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

// Turns the stored little-endian bytes back into a number for the log: 2C 01 00 00 is 0x12c, or
// 300.
std::string SumToHex(ByteView sum) {
    std::int64_t position = 0;
    return Hex(EncryptUtility::GetValue<std::uint32_t>(sum, position));
}

// Verifies the checksum at the start of the data and returns the remaining data. Throws if the checksum
// doesn't match.
Bytes VerifyAndRemoveChecksum(const Bytes& bytes, CheckType type) {
    const std::size_t checksumSize = ChecksumSize(type);
    // Must come before the split, because first and subspan require at least checksumSize bytes.
    // Data of exactly that size is valid and yields an empty result.
    if (bytes.size() < checksumSize)
        FailDecoding("DecodeData wrong size data=", checksumSize, " file=", bytes.size());

    const ByteView stored = ByteView(bytes).first(checksumSize);
    const ByteView data = ByteView(bytes).subspan(checksumSize);
    const Bytes computed = Checksum(data, type);
    if (std::equal(stored.begin(), stored.end(), computed.begin(), computed.end()))
        return {data.begin(), data.end()};

    if (type == CheckType::Sum)
        FailDecoding("DecodeData wrong sum data=0x", SumToHex(stored), " file=0x", SumToHex(computed));
    FailDecoding("DecodeData wrong hash data=[", Utility::BytesToHexString(stored), "] file=[",
                 Utility::BytesToHexString(computed), "]");
}

Bytes DecodeBase64(std::string_view text) {
    // Every 4 characters decode to 3 bytes. EVP_DecodeBlock returns a negative number for invalid
    // characters or an incomplete group of 4.
    Bytes bytes(text.size() / 4 * 3 + 3);
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()),
                                     static_cast<int>(text.size()));
    Require(size >= 0, "Base64");

    // Each padding character at the end is decoded as a zero byte.
    int paddingSize = 0;
    // For example, "TQ==" decodes to three bytes, and removing two leaves only "M".
    if (text.ends_with("=="))
        paddingSize = 2;
    else if (text.ends_with("="))
        paddingSize = 1;
    bytes.resize(size - paddingSize);
    return bytes;
}

}  // namespace

Bytes EncryptUtility::EncryptData(ByteView data, EncryptType encryptType, CheckType checkType,
                                  CompressType compressType) {
    // The checksum covers the original data and is then encrypted along with it, so it can be
    // verified only after decryption.
    Bytes payload = Checksum(data, checkType);
    payload.insert(payload.end(), data.begin(), data.end());
    // Encrypt compresses only in its Rijndael branch. With another type, the header would announce
    // a compression that never took place.
    if (encryptType != EncryptType::Rijndael && compressType != CompressType::Non)
        throw std::runtime_error(Join("EncryptData not match compressType=", static_cast<int>(compressType),
                                      " encryptType=", static_cast<int>(encryptType)));
    // Types that don't use a salt still store 8 zero bytes, which keeps the header's size
    // constant.
    const Salt salt = UsesSalt(encryptType) ? MakeSalt() : Salt{};
    payload = Encrypt(std::move(payload), encryptType, compressType, salt);

    // Magic, version and length take 4 bytes each, the compression type 1, the reserved area 11
    // and the salt 8. With the default types, 100 bytes of data grow to 132 with the checksum, to
    // 144 with padding, and to 176 with the header.
    constexpr std::size_t headerSize = 32;
    Bytes container;
    container.reserve(headerSize + payload.size());
    auto append = [&](const auto& bytes) { container.insert(container.end(), bytes.begin(), bytes.end()); };
    append(GetBytes(ENCRYPT_HEAD_MAGIC));
    append(GetBytes(ENCRYPT_HEAD_VERSION));
    // This is the size after compression and encryption, including the checksum. DecodeData
    // compares it with the bytes that follow the header.
    append(GetBytes(static_cast<std::int32_t>(payload.size())));
    container.push_back(static_cast<std::uint8_t>(compressType));
    container.resize(container.size() + ENCRYPT_HEAD_RESERVE_LENGTH);
    append(salt);
    append(payload);
    return container;
}

// Reads the fields in the order in which EncryptData appends them. GetValue advances the position
// and throws if the header is too short.
Bytes EncryptUtility::DecodeData(ByteView container, EncryptType encryptType, CheckType checkType) {
    std::int64_t position = 0;
    const auto magic = GetValue<std::int32_t>(container, position);
    if (magic != ENCRYPT_HEAD_MAGIC)
        FailDecoding("DecodeData wrong magic 0x", Hex(magic), " != 0x", Hex(ENCRYPT_HEAD_MAGIC));
    const auto version = GetValue<std::int32_t>(container, position);
    if (version != ENCRYPT_HEAD_VERSION)
        FailDecoding("DecodeData wrong version 0x", Hex(version), " != 0x", Hex(ENCRYPT_HEAD_VERSION));

    const auto length = GetValue<std::int32_t>(container, position);
    const auto compressType = static_cast<CompressType>(GetValue<std::uint8_t>(container, position));
    // This skip isn't checked itself, but the salt is read right after it and would fail on a
    // short header. The position is therefore within the container when subspan is called.
    position += ENCRYPT_HEAD_RESERVE_LENGTH;
    Salt salt;
    for (std::uint8_t& byte : salt) byte = GetValue<std::uint8_t>(container, position);

    const ByteView payload = container.subspan(position);
    // Rejects extra bytes after the payload as well as missing ones.
    if (length < 0 || payload.size() != static_cast<std::size_t>(length))
        FailDecoding("DecodeData wrong size data=", length, " file=", payload.size());
    return VerifyAndRemoveChecksum(Decrypt(payload, encryptType, compressType, salt), checkType);
}

std::int32_t EncryptUtility::CalcSum(ByteView data) {
    // Unsigned addition wraps around at 2^32, whereas signed overflow would be undefined.
    std::uint32_t sum = 0;
    for (std::uint8_t byte : data) sum += byte;
    return static_cast<std::int32_t>(sum);
}

Bytes EncryptUtility::CalcMd5(ByteView data) { return Digest(EVP_md5(), data); }
Bytes EncryptUtility::CalcSha256(ByteView data) { return Digest(EVP_sha256(), data); }

void EncryptUtility::GenerateKeyFromPassphrase(std::string_view passphrase, ByteView salt, int keySize,
                                               Bytes& key, int blockSize, Bytes& iv) {
    if (salt.size() < 8) throw std::runtime_error(Join("wrong salt length=", salt.size()));

    // The iteration count, the hash function and the order of key and IV determine the result.
    // Changing any of them makes existing files unreadable.
    constexpr int iterations = 1000;
    const int keyBytes = keySize / 8;
    const int blockBytes = blockSize / 8;
    Bytes derived(keyBytes + blockBytes);
    const bool isDerived = PKCS5_PBKDF2_HMAC(passphrase.data(), static_cast<int>(passphrase.size()),
                                             salt.data(), static_cast<int>(salt.size()), iterations,
                                             EVP_sha1(), static_cast<int>(derived.size()), derived.data());
    Require(isDerived, "key derivation");
    // For 256 and 128 bits, 48 bytes are derived: the first 32 become the key and the other 16 the
    // IV.
    key.assign(derived.begin(), derived.begin() + keyBytes);
    iv.assign(derived.begin() + keyBytes, derived.end());
}

std::string EncryptUtility::DecodeMasterData(std::string_view text, std::string_view passphrase) {
    try {
        const Bytes encrypted = DecodeBase64(text);
        // SHA-256 and MD5 yield exactly the 32 and 16 bytes that RunCipher needs for the key and
        // the IV.
        const Bytes key = CalcSha256(AsBytes(passphrase));
        const Bytes iv = CalcMd5(AsBytes(passphrase));
        const Bytes plain = Inflate(RunCipher(CipherDirection::Decrypt, encrypted, key, iv));
        return {plain.begin(), plain.end()};
    } catch (const std::exception& error) {
        Debug::LogWarning("DecodeMasterData fail e=", error.what());
        // Passes on the original exception, so callers can see which step failed.
        throw;
    }
}

void EncryptUtility::RequireSize(ByteView bytes, std::int64_t position, std::size_t size) {
    // The position is checked first so that the subtraction can't wrap around. With 10 bytes,
    // reading 4 at position 8 throws, because only 2 are left.
    if (position < 0 || static_cast<std::uint64_t>(position) > bytes.size() || bytes.size() - position < size)
        throw std::out_of_range("unexpected end of data");
}

}  // namespace game
