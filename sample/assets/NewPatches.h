#pragma once
#include <cstdint>
#include <vector>

namespace sample {

// The asset table with further patches of one bundle each, as when new content was released.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable, int count);

}  // namespace sample
