#pragma once
#include <filesystem>

#include "content/tools/Files.h"

namespace content {

// Plays the sounds that are written down below a folder (see Score.h) and keeps them as .ogg. A file
// "A/B.json" holds the sounds of the folder A/B, each by its name.
void MakeSounds(const std::filesystem::path& source, const std::filesystem::path& cache, Manifest& results);

}  // namespace content
