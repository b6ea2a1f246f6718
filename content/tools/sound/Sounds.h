#pragma once
#include <filesystem>

#include "content/tools/Files.h"

namespace content {

// Renders all sounds described below a folder (see Score.h) to .ogg files. A file "A/B.json" contains the
// sounds of the folder A/B by name.
void MakeSounds(const std::filesystem::path& source, const std::filesystem::path& cache, Manifest& results);

}  // namespace content
