#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct zip;

namespace engine {

// The entries of a ZIP archive in memory, one after the other in their order. Whatever is damaged throws, and
// nothing is unpacked beyond the size that the caller allows. The archive's bytes must outlive the reader.
class ZipReader {
public:
    explicit ZipReader(std::span<const std::uint8_t> archive);

    bool Next();                                         // to the first, the next entry; false after the last
    const std::string& Name() const { return name; }     // as it stands in the archive: not safe as a path
    std::uint64_t Size() const { return size; }          // as the archive declares it
    std::vector<std::uint8_t> Read(std::uint64_t most);  // the whole entry

private:
    std::unique_ptr<zip, void (*)(zip*)> archive;
    std::int64_t next = 0;
    std::string name;
    std::uint64_t size = 0;
};

}  // namespace engine
