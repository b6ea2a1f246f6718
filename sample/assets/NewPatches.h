#pragma once
#include <cstdint>
#include <vector>

#include "game/net/DataBasis.h"

namespace sample {

// The current version of a bundle, and the number of the additional patch that introduced it (0: none, it is
// part of the original asset table).
struct BundleRelease : game::DataBasis {
    game::Text name, hash;
    int patch = 0;

    RECORD(BundleRelease, name, hash, patch)
};

// Updates `releases` to the bundles in the asset table and assigns `patch` to new and changed ones. Returns
// true if there are any of these.
bool ReleaseBundles(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch);

// Returns the asset table with `count` additional patches. A patch without bundles of its own repeats an
// existing bundle, so that clients still find something to download.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count);

}  // namespace sample
