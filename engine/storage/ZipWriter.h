#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct zip;
struct zip_source;

namespace engine {

// Creates or changes a ZIP archive in memory. The entries have a fixed date, so the same entries always
// result in the same bytes. Throws if the archive can't be created.
class ZipWriter {
public:
    // Starts with the entries of an existing archive or, by default, without any entries.
    explicit ZipWriter(std::span<const std::uint8_t> archive = {});

    // Adds an entry. Replaces the existing entry if there is one with the same name.
    void Add(const std::string& name, std::string_view content, bool isCompressed = true);
    std::vector<std::uint8_t> Finish();  // returns the archive; nothing can be added afterwards

private:
    std::deque<std::string> contents;  // libzip only reads the contents of the entries in Finish
    std::unique_ptr<zip_source, void (*)(zip_source*)> output;
    std::unique_ptr<zip, void (*)(zip*)> archive;
};

}  // namespace engine
