#pragma once
#include <filesystem>

#include "content/tools/Files.h"

namespace content {

// Renders sounds from their descriptions in JSON files (see Score.h) and saves them as .ogg files. The sounds
// described in "A/B.json" are saved in the folder "A/B". `cache` is a folder that stores rendered sounds.
void MakeSounds(const std::filesystem::path& source, const std::filesystem::path& cache, Manifest& output);

}  // namespace content
