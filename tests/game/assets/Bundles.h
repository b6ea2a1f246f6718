#pragma once
#include <zip.h>

#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/storage/File.h"

// Functions that create ZIP archives and asset bundles in memory. Each entry consists of a file name and the
// file's content.
using Entries = std::vector<std::pair<std::string, std::string>>;

inline std::vector<std::uint8_t> MakeZip(const Entries& entries) {
    zip_source_t* result = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(result);
    zip_t* archive = zip_open_from_source(result, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, text] : entries) {
        if (name.ends_with('/')) {
            zip_dir_add(archive, name.c_str(), 0);
            continue;
        }
        zip_source_t* content = zip_source_buffer(archive, text.data(), text.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), content, 0);
        zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
    }
    if (zip_close(archive) != 0) throw std::runtime_error("the archive can't be created");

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

// Creates a bundle that contains a ZIP archive with these files.
inline std::string MakeArchiveBundle(const std::string& name, const Entries& files) {
    const std::string archive(engine::AsText(MakeZip(files)));
    return std::string(engine::AsText(MakeBundle({{name + ".bytes", archive}})));
}

// Returns the content of a file on the disk.
inline std::string ContentOf(const std::string& path) {
    return std::string(engine::AsText(engine::ReadFile(path).value()));
}
