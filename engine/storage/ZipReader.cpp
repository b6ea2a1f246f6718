/*
 * Unpacks a ZIP archive through libzip, straight from the caller's bytes. Open turns them into the
 * handle that the reader owns, Next loads the name and declared size of one entry, and Read
 * unpacks that same entry. Next must therefore have returned true before Read is called.
 */
#include "engine/storage/ZipReader.h"

#include <zip.h>

#include <stdexcept>

namespace engine {
namespace {

[[noreturn]] void Fail(const std::string& message, zip_error_t* error) {
    throw std::runtime_error(message + ": " + zip_error_strerror(error));
}

zip_t* Open(std::span<const std::uint8_t> bytes) {
    // Rejects empty input, which libzip would accept as an archive without entries.
    if (bytes.empty()) throw std::runtime_error("the archive can't be read: it is empty");

    constexpr int freesBytes = 0;
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), freesBytes, &error);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (archive) return archive;

    // libzip takes over the source only if opening succeeds, so it is freed here after a failure.
    if (source) zip_source_free(source);
    // Copied because the text belongs to the error, which zip_error_fini clears.
    std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error("the archive can't be read: " + reason);
}

}  // namespace

ZipReader::ZipReader(std::span<const std::uint8_t> bytes) : archive(Open(bytes), zip_discard) {}

bool ZipReader::Next() {
    // The index starts at -1, so with two entries the calls move to 0 and 1, and the third returns
    // false. An empty archive returns false at once.
    const bool isLast = index + 1 >= zip_get_num_entries(archive.get(), 0);
    if (isLast) return false;
    ++index;

    zip_stat_t entry;
    if (zip_stat_index(archive.get(), index, ZIP_FL_ENC_RAW, &entry) != 0)
        Fail("an entry can't be read", zip_get_error(archive.get()));
    if (!(entry.valid & ZIP_STAT_NAME) || !(entry.valid & ZIP_STAT_SIZE))
        throw std::runtime_error("an entry has no name or size");
    name = entry.name;
    size = entry.size;
    return true;
}

std::vector<std::uint8_t> ZipReader::Read(std::uint64_t maxSize) {
    // Checked before the buffer is allocated, so a huge declared size costs no memory.
    if (size > maxSize) throw std::runtime_error(name + ": too large");
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> entry(zip_fopen_index(archive.get(), index, 0),
                                                                  zip_fclose);
    if (!entry) Fail(name, zip_get_error(archive.get()));
    auto readSome = [&](std::uint8_t* buffer, std::uint64_t maxCount) {
        const zip_int64_t count = zip_fread(entry.get(), buffer, maxCount);
        if (count < 0) Fail(name, zip_file_get_error(entry.get()));
        return static_cast<std::uint64_t>(count);
    };

    std::vector<std::uint8_t> bytes(size);
    std::uint64_t bytesRead = 0;
    // zip_fread may return less than requested: for 10 bytes, a first read of 6 leaves 4 for the
    // next.
    while (bytesRead < size) {
        const std::uint64_t count = readSome(bytes.data() + bytesRead, size - bytesRead);
        if (count == 0) throw std::runtime_error(name + ": shorter than declared");
        bytesRead += count;
    }

    // Read to the very end of the entry, because libzip verifies the length and checksum only there.
    std::uint8_t extraByte;
    if (readSome(&extraByte, 1) > 0) throw std::runtime_error(name + ": longer than declared");
    return bytes;
}

}  // namespace engine
