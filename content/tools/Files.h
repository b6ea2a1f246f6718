#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace content {

std::string ReadText(const std::filesystem::path& file);
void WriteText(const std::filesystem::path& file, std::string_view text);

// Returns the FNV-1a hash of a string. The build tools compare hashes to find out which files must be built
// again. To combine the hashes of several strings, pass the previous hash.
std::uint64_t HashOf(std::string_view text, std::uint64_t previousHash = 14695981039346656037u);

// Lists the files that a tool has built in an output folder, each with a hash of its sources, so the next run
// only builds changed files. `file` is the path of the list.
class Manifest {
public:
    Manifest(std::filesystem::path folder, std::filesystem::path file);

    // Returns true if the output file must be built, because it is missing or its sources have changed. Must
    // be called for every output file, because Finish() deletes all other files.
    bool NeedsBuild(const std::string& name, std::uint64_t hash);
    std::filesystem::path PathOf(const std::string& name) const { return folder / name; }

    // Deletes obsolete output files and saves the manifest. Must only be called after a successful run. Only
    // writes the manifest if it has changed, because other build steps depend on its modification time.
    void Finish();

private:
    std::filesystem::path folder, file;
    std::filesystem::path progressFile;  // lists the files that an unfinished run has already built
    std::map<std::string, std::uint64_t> previousHashes, currentHashes;
};

}  // namespace content
