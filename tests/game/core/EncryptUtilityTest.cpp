/*
 * Encodes data with EncryptUtility, decodes it again, and checks the byte layout and the reaction
 * to damaged files and wrong passphrases. A file consists of a 32-byte header that ends with the
 * salt, followed by the checksum and the data. The passphrase comes from the static
 * EncryptPassphraseFunc, which the fixture class sets before each test and clears afterwards, so a
 * test can replace it without restoring it.
 */
#include "game/core/EncryptUtility.h"

#include <gtest/gtest.h>

#include "game/core/Debug.h"
#include "game/core/Utility.h"

using namespace game;

namespace {

class EncryptUtilityTest : public testing::Test {
protected:
    EncryptUtilityTest() {
        EncryptUtility::EncryptPassphraseFunc = [] { return "ball and boots"; };
    }
    ~EncryptUtilityTest() { EncryptUtility::EncryptPassphraseFunc = nullptr; }

    const Bytes data = [] {
        Bytes bytes;
        // The cast keeps the low 8 bits: for i = 160, 25600 / 100 = 256 becomes 0. The bytes
        // repeat after 12800, which gives Deflate something to shorten. The largest square, about
        // 900 million, still fits into an int.
        for (int i = 0; i < 30000; ++i) bytes.push_back(static_cast<std::uint8_t>(i * i / 100));
        return bytes;
    }();
};

TEST_F(EncryptUtilityTest, DecryptsDataOfEveryCombinationOfTypes) {
    using enum EncryptType;
    for (EncryptType cipher : {Non, BitFlip, XorWithChangeSeed, Rijndael})
        for (CheckType check : {CheckType::Non, CheckType::Sum, CheckType::Md5, CheckType::Sha256}) {
            SCOPED_TRACE("encryption " + std::to_string(int(cipher)) + ", checksum " +
                         std::to_string(int(check)));
            const auto container = EncryptUtility::EncryptData(data, cipher, check);
            // The header doesn't record the cipher or the checksum type, so the decoder must be
            // given the same ones as the encoder.
            EXPECT_EQ(EncryptUtility::DecodeData(container, cipher, check), data);
            // The compression type and the reserved bytes of the header are 0.
            EXPECT_TRUE(
                std::all_of(container.begin() + 12, container.begin() + 24, [](auto b) { return b == 0; }));
        }

    const auto packed = EncryptUtility::EncryptData(data, Rijndael, CheckType::Sha256, CompressType::Deflate);
    EXPECT_EQ(packed[12], 10);  // the value of CompressType::Deflate
    EXPECT_LT(packed.size(), data.size());
    // The compression type isn't passed, because the decoder reads it from the header. The default
    // cipher and checksum type match those used above.
    EXPECT_EQ(EncryptUtility::DecodeData(packed), data);

    EXPECT_THROW(EncryptUtility::EncryptData(data, BitFlip, CheckType::Sum, CompressType::Deflate),
                 std::runtime_error);
}

TEST_F(EncryptUtilityTest, WritesTheExpectedFileLayout) {
    // Without encryption, the bytes after the salt are readable. Numbers are little-endian: the
    // checksum 0x126 is stored as 26 01 00 00, and the size 7 is 4 bytes of checksum plus 3 of
    // data.
    const auto plain = EncryptUtility::EncryptData(AsBytes("abc"), EncryptType::Non, CheckType::Sum);
    EXPECT_EQ(Utility::BytesToHexString(plain),
              "44415441"                // the text "DATA"
              "01000000"                // version
              "07000000"                // size of the checksum and the data
              "00"                      // compression type
              "0000000000000000000000"  // reserved
              "0000000000000000"        // salt
              "26010000"                // checksum: 0x61 + 0x62 + 0x63
              "616263");                // data

    const auto empty = EncryptUtility::EncryptData({});
    // Empty data still takes up a whole 16-byte block of padding.
    EXPECT_EQ(empty.size(), 80u);  // header, checksum and padding: 32 + 32 + 16 bytes
    EXPECT_EQ(empty[8], 48);       // size without the header
    EXPECT_NE(empty, EncryptUtility::EncryptData({})) << "the salt must be random";
}

TEST_F(EncryptUtilityTest, DamagedFilesAreRejectedWithAReason) {
    struct {
        int at;
        const char* reason;
    } cases[] = {{0, "wrong magic 0x4154414b != 0x41544144"},
                 {4, "wrong version 0xe != 0x1"},
                 {8, "wrong size data=63 file=48"},
                 {12, "wrong compressType=15"},
                 {24, ""},   // salt
                 {40, ""},   // encrypted checksum
                 {79, ""}};  // encrypted padding
    const auto valid = EncryptUtility::EncryptData({});

    for (auto [at, reason] : cases) {
        auto damaged = valid;
        // Flips the low four bits, which yields the numbers in the messages: 0x44 becomes 0x4b,
        // version 1 becomes 0xe, size 48 becomes 63 and compression type 0 becomes 15.
        damaged[at] ^= 15;

        DebugLogCapture log;
        EXPECT_THROW(EncryptUtility::DecodeData(damaged), std::runtime_error) << at;
        EXPECT_TRUE(log.Contains(reason)) << log.Text();
    }

    auto reserved = valid;
    // Byte 20 is one of the reserved bytes 13 to 23. Their content is ignored, so the file still
    // decodes to empty data.
    reserved[20] = 7;
    EXPECT_TRUE(EncryptUtility::DecodeData(reserved).empty());

    // The sizes around 32 cover an incomplete header, a header with nothing after it and one
    // followed by a single byte.
    for (std::size_t size : {0, 3, 31, 32, 33})
        EXPECT_ANY_THROW(EncryptUtility::DecodeData(ByteView(valid).first(size))) << size << " bytes";
}

TEST_F(EncryptUtilityTest, DecryptionFailsWithAWrongPassphrase) {
    const auto container = EncryptUtility::EncryptData(data);

    EncryptUtility::EncryptPassphraseFunc = [] { return "ball and boot"; };
    EXPECT_ANY_THROW(EncryptUtility::DecodeData(container));

    // A missing function must also end in an exception, not in a call through an empty pointer.
    EncryptUtility::EncryptPassphraseFunc = nullptr;
    EXPECT_ANY_THROW(EncryptUtility::DecodeData(container));
}

}  // namespace
