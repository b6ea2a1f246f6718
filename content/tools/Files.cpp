/*
 * Handles whole files as raw bytes and decides which outputs must be built by comparing source
 * hashes with those of the last run. A Manifest loads the old hashes when constructed,
 * NeedsBuild() collects the new ones, and Finish() compares both maps to delete stale outputs and
 * save the list. In between, a ".begun" file records each build that was started.
 */
#include "content/tools/Files.h"

#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace content {

namespace fs = std::filesystem;

std::string ReadText(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error(file.string() + ": can't be read");
    return {std::istreambuf_iterator<char>(in), {}};
}

void WriteText(const fs::path& file, std::string_view text) {
    if (file.has_parent_path()) fs::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out << text;
    if (!out.flush()) throw std::runtime_error(file.string() + ": can't be written");
}

std::uint64_t HashOf(std::string_view text, std::uint64_t previousHash) {
    std::uint64_t hash = previousHash;
    // Chaining equals hashing the joined text: HashOf("b", HashOf("a")) is HashOf("ab").
    for (unsigned char c : text) hash = (hash ^ c) * 1099511628211u;
    return hash;
}

Manifest::Manifest(fs::path folder, fs::path file)
    : folder(std::move(folder)), file(std::move(file)), progressFile(this->file.string() + ".begun") {
    // The progress file is read second, so its 0 replaces the hash from the saved list. A list
    // that doesn't exist adds nothing.
    for (const fs::path& list : {this->file, progressFile}) {
        std::ifstream in(list);
        std::uint64_t hash = 0;
        std::string name;
        while (in >> hash) {
            in.get();  // the space between the hash and the name
            if (std::getline(in, name)) previousHashes[name] = hash;
        }
    }
}

bool Manifest::NeedsBuild(const std::string& name, std::uint64_t hash) {
    const bool isNew = currentHashes.emplace(name, hash).second;
    if (!isNew) throw std::runtime_error(name + ": two sources have the same output file");

    const auto previous = previousHashes.find(name);
    const bool isUnchanged = previous != previousHashes.end() && previous->second == hash;
    if (isUnchanged && fs::exists(folder / name)) return false;

    // The hash 0 marks an unfinished file. If the tool is aborted, the next run builds this file again.
    std::ofstream(progressFile, std::ios::app) << "0 " << name << '\n';
    return true;
}

void Manifest::Finish() {
    for (auto& [name, hash] : previousHashes)
        if (!currentHashes.contains(name)) fs::remove(folder / name);

    if (currentHashes != previousHashes || !fs::exists(file)) {
        std::ostringstream text;
        for (auto& [name, hash] : currentHashes) text << hash << ' ' << name << '\n';
        WriteText(file, text.str());
    }

    // Removed last: if writing the list fails, the marks remain and those files are built again.
    fs::remove(progressFile);
}

}  // namespace content
