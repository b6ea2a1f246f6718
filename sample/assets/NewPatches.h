#pragma once
#include <cstdint>
#include <vector>

#include "game/net/DataBasis.h"

namespace sample {

// The current version of an asset bundle. `patch` is the number of the new patch that contains this version,
// or 0 if the bundle hasn't changed since the world was created.
struct BundleRelease : game::DataBasis {
    game::Text name, hash;
    int patch = 0;

    RECORD(BundleRelease, name, hash, patch)
};

// Updates `releases` after a change of the asset table. New and changed bundles are assigned to the patch
// with the number `patch`. Returns true if there are such bundles.
bool UpdateReleases(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch);

// Returns the asset table with `count` additional patches. They contain the bundles that `releases` assigns
// to them. A patch without such bundles contains an existing bundle, so that every patch causes a download.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count);

}  // namespace sample
