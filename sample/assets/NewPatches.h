#pragma once
#include <cstdint>
#include <vector>

#include "game/net/DataBasis.h"

namespace sample {

// The current version of an asset bundle. `patch` is the number of the additional patch that contains this
// version, or 0 if it belongs to the original asset table.
struct BundleRelease : game::DataBasis {
    game::Text name, hash;
    int patch = 0;

    RECORD(BundleRelease, name, hash, patch)
};

// Updates `releases` to match the asset table. Assigns new and changed bundles to the patch with the number
// `patch`, and returns true if there are any.
bool ReleaseBundles(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch);

// Returns the asset table with `count` additional patches. A patch without new bundles contains an existing
// bundle again, so that every patch causes a download.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count);

}  // namespace sample
