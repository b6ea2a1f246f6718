#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace content {

std::string ReadText(const std::filesystem::path& file);
void WriteText(const std::filesystem::path& file, std::string_view text);

// Changes when the text does: tells whether something has to be made again.
std::uint64_t HashOf(std::string_view text, std::uint64_t start = 14695981039346656037u);

// What the last run made, kept beside the result: each file with the hash of all that it was made from.
// What isn't made any more is removed at the end.
class Manifest {
public:
    Manifest(std::filesystem::path folder, std::filesystem::path file);

    // Whether the file is missing or was made from something else. Either way it stays.
    bool Needs(const std::string& name, std::uint64_t hash);
    std::filesystem::path PathOf(const std::string& name) const { return folder / name; }

    // Removes what is left over and remembers what was made; for a run that ended well. The file stays as it
    // is when that is the same as before: whatever is made from the results waits for its change.
    void Finish();

private:
    std::filesystem::path folder, file, begun;  // `begun`: what a run has made until it ended well
    std::map<std::string, std::uint64_t> before, now;
};

}  // namespace content
