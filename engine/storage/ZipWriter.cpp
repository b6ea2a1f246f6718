/*
 * Collects entries with libzip and builds the archive in memory when Finish closes it. The output
 * source supplies the original bytes and later receives the result. Members are destroyed in
 * reverse order, so the archive goes before the source and strings it uses.
 */
#include "engine/storage/ZipWriter.h"

#include <zip.h>

#include <stdexcept>

namespace engine {
namespace {

constexpr int keepsBuffer = 0;  // libzip doesn't free the buffer of a source

}  // namespace

ZipWriter::ZipWriter(std::span<const std::uint8_t> original)
    : contents{std::string(original.begin(), original.end())},
      output(zip_source_buffer_create(contents[0].data(), contents[0].size(), keepsBuffer, nullptr),
             zip_source_free),
      archive(zip_open_from_source(output.get(), original.empty() ? ZIP_TRUNCATE : 0, nullptr), zip_discard) {
    if (!archive) throw std::runtime_error("the archive can't be read");
    zip_source_keep(output.get());  // the archive releases the source when it is closed
}

void ZipWriter::Add(const std::string& name, std::string_view content, bool isCompressed) {
    // A DOS date is (year - 1980) * 512 + month * 32 + day, here 0 + 32 + 1 = 0x21.
    constexpr zip_uint16_t firstDate = 0x21;  // 1 January 1980
    // A deque doesn't move its elements when it grows, so pointers passed to libzip earlier stay
    // valid.
    const std::string& copy = contents.emplace_back(content);
    zip_source_t* source = zip_source_buffer(archive.get(), copy.data(), copy.size(), keepsBuffer);
    const zip_int64_t index = zip_file_add(archive.get(), name.c_str(), source, ZIP_FL_OVERWRITE);
    if (index < 0) throw std::runtime_error(name + ": can't be added to the archive");
    zip_set_file_compression(archive.get(), index, isCompressed ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 0);
    zip_file_set_dostime(archive.get(), index, 0, firstDate, 0);
}

std::vector<std::uint8_t> ZipWriter::Finish() {
    if (zip_close(archive.get()) != 0) throw std::runtime_error("the archive can't be created");
    // After a failed zip_close the archive still exists, so it is released only here.
    archive.release();  // freed by zip_close

    zip_source_open(output.get());
    // The position at the end gives the size of the result.
    zip_source_seek(output.get(), 0, SEEK_END);
    std::vector<std::uint8_t> bytes(zip_source_tell(output.get()));
    zip_source_seek(output.get(), 0, SEEK_SET);
    zip_source_read(output.get(), bytes.data(), bytes.size());
    zip_source_close(output.get());
    return bytes;
}

}  // namespace engine
