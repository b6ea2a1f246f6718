#pragma once
#include <zip.h>

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

// Functions that create ZIP archives and asset bundles in memory. Each entry consists of a file name and the
// file's content.
using Entries = std::vector<std::pair<std::string, std::string>>;

inline std::vector<std::uint8_t> MakeZip(const Entries& entries) {
    zip_source_t* result = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(result);
    zip_t* archive = zip_open_from_source(result, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, text] : entries) {
        if (name.ends_with('/'))
            zip_dir_add(archive, name.c_str(), 0);
        else
            zip_set_file_compression(archive,
                                     zip_file_add(archive, name.c_str(),
                                                  zip_source_buffer(archive, text.data(), text.size(), 0), 0),
                                     ZIP_CM_STORE, 0);
    }
    zip_close(archive);
    zip_source_open(result);
    zip_source_seek(result, 0, SEEK_END);
    std::vector<std::uint8_t> bytes(zip_source_tell(result));
    zip_source_seek(result, 0, SEEK_SET);
    zip_source_read(result, bytes.data(), bytes.size());
    zip_source_close(result);
    zip_source_free(result);
    return bytes;
}

inline std::vector<std::uint8_t> MakeBundle(const Entries& assets) {
    std::string names;
    for (const auto& [name, text] : assets) names += (names.empty() ? "\"" : ", \"") + name + "\"";
    Entries entries = {{"manifest.json", "{\"format\": 1, \"assets\": [" + names + "]}"}};
    entries.insert(entries.end(), assets.begin(), assets.end());
    return MakeZip(entries);
}
