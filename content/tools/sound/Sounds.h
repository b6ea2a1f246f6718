#pragma once
#include <filesystem>

#include "content/tools/Files.h"

namespace content {

// Renders all sounds that the JSON files below a folder describe (see Score.h) to .ogg files. The file
// "A/B.json" describes the sounds in the output folder "A/B", by name. `cache` is a folder that stores
// rendered sounds.
void MakeSounds(const std::filesystem::path& source, const std::filesystem::path& cache, Manifest& results);

}  // namespace content
