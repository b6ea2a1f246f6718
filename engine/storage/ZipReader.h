#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct zip;

namespace engine {

// Reads the entries of a ZIP archive in memory, in the order of the archive. Throws if the archive is damaged
// or if an entry is larger than the caller allows. The archive's bytes must outlive the reader.
class ZipReader {
public:
    explicit ZipReader(std::span<const std::uint8_t> archive);

    bool Next();  // moves to the next entry, or initially to the first; returns false after the last entry
    // Returns the entry's path in the archive. Check it with IsSafeRelativeName before using it as a file
    // path.
    const std::string& Name() const { return name; }
    std::uint64_t Size() const { return size; }  // unpacked size in bytes, as declared in the archive
    std::vector<std::uint8_t> Read(std::uint64_t maxSize);  // unpacks the current entry

private:
    std::unique_ptr<zip, void (*)(zip*)> archive;
    std::int64_t index = -1;  // of the current entry
    std::string name;
    std::uint64_t size = 0;
};

}  // namespace engine
