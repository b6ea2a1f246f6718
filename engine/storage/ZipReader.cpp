#include "engine/storage/ZipReader.h"

#include <zip.h>

#include <stdexcept>

namespace engine {
namespace {

[[noreturn]] void Fail(const std::string& what, zip_error_t* error) {
    throw std::runtime_error(what + ": " + zip_error_strerror(error));
}

zip_t* Open(std::span<const std::uint8_t> bytes) {
    // Rejects empty input, which libzip would accept as an archive without entries.
    if (bytes.empty()) throw std::runtime_error("the archive can't be read: it is empty");
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (archive) return archive;
    if (source) zip_source_free(source);
    std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error("the archive can't be read: " + reason);
}

}  // namespace

ZipReader::ZipReader(std::span<const std::uint8_t> bytes) : archive(Open(bytes), zip_discard) {}

bool ZipReader::Next() {
    if (next >= zip_get_num_entries(archive.get(), 0)) return false;
    zip_stat_t entry;
    if (zip_stat_index(archive.get(), next++, ZIP_FL_ENC_RAW, &entry) != 0)
        Fail("an entry can't be read", zip_get_error(archive.get()));
    if (!(entry.valid & ZIP_STAT_NAME) || !(entry.valid & ZIP_STAT_SIZE))
        throw std::runtime_error("an entry has no name or size");
    name = entry.name;
    size = entry.size;
    return true;
}

// Reads to the very end of the entry, because libzip verifies the length and checksum only there.
std::vector<std::uint8_t> ZipReader::Read(std::uint64_t maxSize) {
    if (size > maxSize) throw std::runtime_error(name + ": too large");
    std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> entry(zip_fopen_index(archive.get(), next - 1, 0),
                                                            zip_fclose);
    if (!entry) Fail(name, zip_get_error(archive.get()));
    std::vector<std::uint8_t> bytes(size);
    std::uint64_t bytesRead = 0;
    std::uint8_t extraByte;
    while (true) {
        bool isComplete = bytesRead == size;
        zip_int64_t count = zip_fread(entry.get(), isComplete ? &extraByte : bytes.data() + bytesRead,
                                      isComplete ? 1 : size - bytesRead);
        if (count < 0) Fail(name, zip_file_get_error(entry.get()));
        if (count == 0) break;
        if (isComplete) throw std::runtime_error(name + ": longer than declared");
        bytesRead += count;
    }
    if (bytesRead != size) throw std::runtime_error(name + ": shorter than declared");
    return bytes;
}

}  // namespace engine
