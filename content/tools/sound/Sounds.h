#pragma once
#include <filesystem>

#include "content/tools/Files.h"

namespace content {

// Renders the sounds that the JSON files in a folder describe (see Score.h) to .ogg files. "A/B.json"
// contains the sounds of the output folder "A/B" by name. `cache` is a folder that stores rendered sounds.
void MakeSounds(const std::filesystem::path& source, const std::filesystem::path& cache, Manifest& results);

}  // namespace content
