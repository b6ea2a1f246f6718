#pragma once
#include <cstdint>
#include <vector>

#include "game/net/DataBasis.h"

namespace sample {

// A bundle as the world has offered it last, and the further patch that brought it there: 0 is none.
struct BundleRelease : game::DataBasis {
    game::Text name, hash;
    int patch = 0;

    RECORD(BundleRelease, name, hash, patch)
};

// Notes what the table offers now. What is new or has changed since comes with that patch; answers whether
// there is anything.
bool ReleaseBundles(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch);

// The asset table with that many further patches. One without bundles of its own brings one that is there
// already, as when new content was released.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count);

}  // namespace sample
