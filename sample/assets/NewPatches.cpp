/*
 * Tracks which bundles of an asset table have changed and writes a table that delivers them as
 * additional patches. UpdateReleases() compares the table with the previous releases by name and
 * hash; WithNewPatches() later turns these releases into rows behind the original ones. The given
 * table is only read, and the result is a new FlatBuffer.
 */
#include "sample/assets/NewPatches.h"

#include <algorithm>
#include <string>

#include "generated/masterdata/m_assetbundle_version_android_generated.h"

namespace sample {

using namespace MasterData;

namespace {

// The result points into `assetTable`, so the vector must outlive it and stay unchanged.
const auto& RowsOf(const std::vector<std::uint8_t>& assetTable) {
    return *flatbuffers::GetRoot<AssetBundleVersionAndroidsServer>(assetTable.data())->List();
}

}  // namespace

bool UpdateReleases(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch) {
    // Built separately, because the old list is still needed for lookups. Bundles that are no
    // longer in the table drop out this way.
    game::List<BundleRelease> updatedReleases = game::Empty;
    bool hasNewBundles = false;
    for (const auto* row : RowsOf(assetTable)) {
        const std::string name = row->AssetBundleName()->str(), hash = row->AssetBundleHash()->str();
        if (name.ends_with("DataHashString")) continue;  // the hash of a patch, not of a bundle

        const auto previous =
            std::ranges::find_if(releases, [&](const auto& release) { return release->name == name; });
        const bool isUnchanged = previous != releases.end() && (*previous)->hash == hash;
        auto release = std::make_shared<BundleRelease>();
        release->name = name;
        release->hash = hash;
        // A bundle released in patch 1 keeps that number while its hash stays the same. If its
        // hash differs when `patch` is 3, it moves to patch 3 and no longer belongs to patch 1.
        release->patch = isUnchanged ? (*previous)->patch : patch;
        updatedReleases.push_back(release);
        hasNewBundles |= !isUnchanged;
    }
    releases = std::move(updatedReleases);
    return hasNewBundles;
}

std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count) {
    flatbuffers::FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<AssetBundleVersionAndroidServer>> rows;
    auto addRow = [&](const std::string& name, const std::string& hash, int patch, int partition = 1) {
        constexpr int residentCacheNumber = 0;
        // All rows are renumbered from 1, including the original ones, so added rows can't collide
        // with existing ids.
        const int id = static_cast<int>(rows.size()) + 1;
        rows.push_back(CreateAssetBundleVersionAndroidServerDirect(builder, id, partition, name.c_str(),
                                                                   hash.c_str(), residentCacheNumber, patch));
    };

    int lastOriginalPatch = 0;
    std::string lastBundle;
    for (const auto* row : RowsOf(assetTable)) {
        lastOriginalPatch = std::max(lastOriginalPatch, row->PatchNumber());
        lastBundle = row->AssetBundleName()->str();
        addRow(lastBundle, row->AssetBundleHash()->str(), row->PatchNumber(), row->PartitionNumber());
    }

    // `releases` numbers the new patches from 1. In the table, they follow the original patches.
    for (int newPatch = 1; newPatch <= count; ++newPatch) {
        game::List<BundleRelease> newBundles = releases;
        // Filters a copy, since the following passes need the bundles of the other patches.
        std::erase_if(newBundles, [newPatch](const auto& release) { return release->patch != newPatch; });
        std::string hashes;
        for (const auto& release : newBundles) hashes += release->hash;

        constexpr std::size_t maxHashLength = 100;
        const int patch = lastOriginalPatch + newPatch;
        // Derived from the bundle hashes, so unchanged releases give the same text at each call.
        // If the original table ends with patch 7, new patch 2 becomes 9 and its hash is "new9"
        // followed by at most 100 characters.
        const std::string patchHash = "new" + std::to_string(patch) + hashes.substr(0, maxHashLength);
        addRow("PatchDataHashString", patchHash, patch);
        for (const auto& release : newBundles) addRow(release->name, release->hash, patch);
        if (newBundles.empty()) addRow(lastBundle, "", patch);
    }
    builder.Finish(CreateAssetBundleVersionAndroidsServerDirect(builder, &rows));
    // Copies the finished buffer, which belongs to the builder and disappears with it.
    return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

}  // namespace sample
