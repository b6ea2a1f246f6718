#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace content {

std::string ReadText(const std::filesystem::path& file);
void WriteText(const std::filesystem::path& file, std::string_view text);

// Returns a hash of the text, used to detect whether something must be built again.
std::uint64_t HashOf(std::string_view text, std::uint64_t start = 14695981039346656037u);

// A list of the files that the last run has built, each with a hash of its sources. It is stored next to the
// output folder. Finish deletes files that are no longer built.
class Manifest {
public:
    Manifest(std::filesystem::path folder, std::filesystem::path file);

    // Returns true if the file is missing or was built from other sources. Either way, it will not be
    // deleted.
    bool Needs(const std::string& name, std::uint64_t hash);
    std::filesystem::path PathOf(const std::string& name) const { return folder / name; }

    // Deletes obsolete files and saves the list. Must only be called after a successful run. The list is not
    // written if nothing has changed, because other build steps depend on its modification time.
    void Finish();

private:
    std::filesystem::path folder, file, unfinished;  // `unfinished` lists the files of an unfinished run
    std::map<std::string, std::uint64_t> before, now;
};

}  // namespace content
