#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/storage/File.h"
#include "engine/storage/ZipWriter.h"

// Functions that create ZIP archives and asset bundles in memory. Each entry consists of a file name and the
// file's content.
using Entries = std::vector<std::pair<std::string, std::string>>;

inline std::vector<std::uint8_t> MakeZip(const Entries& entries) {
    constexpr bool isCompressed = false;  // lets tests find and damage the content of an entry
    engine::ZipWriter archive;
    for (const auto& [name, text] : entries) archive.Add(name, text, isCompressed);
    return archive.Finish();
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
