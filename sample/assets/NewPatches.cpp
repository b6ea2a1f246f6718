#include "sample/assets/NewPatches.h"

#include <algorithm>
#include <string>

#include "generated/masterdata/m_assetbundle_version_android_generated.h"

namespace sample {

using namespace MasterData;

bool ReleaseBundles(game::List<BundleRelease>& releases, const std::vector<std::uint8_t>& assetTable,
                    int patch) {
    game::List<BundleRelease> updatedReleases = game::Empty;
    bool hasChanged = false;
    for (const auto* row :
         *flatbuffers::GetRoot<AssetBundleVersionAndroidsServer>(assetTable.data())->List()) {
        std::string name = row->AssetBundleName()->str(), hash = row->AssetBundleHash()->str();
        if (name.ends_with("DataHashString")) continue;
        auto previous =
            std::ranges::find_if(releases, [&](const auto& release) { return release->name == name; });
        bool isSame = previous != releases.end() && (*previous)->hash == hash;
        auto release = std::make_shared<BundleRelease>();
        release->name = name;
        release->hash = hash;
        release->patch = isSame ? (*previous)->patch : patch;
        updatedReleases.push_back(release);
        hasChanged |= !isSame;
    }
    releases = std::move(updatedReleases);
    return hasChanged;
}

std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable,
                                         const game::List<BundleRelease>& releases, int count) {
    flatbuffers::FlatBufferBuilder builder;
    std::vector<flatbuffers::Offset<AssetBundleVersionAndroidServer>> rows;
    int patch = 0;
    auto add = [&](const std::string& name, const std::string& hash, int partition, int number) {
        int id = static_cast<int>(rows.size()) + 1;
        patch = std::max(patch, number);
        rows.push_back(CreateAssetBundleVersionAndroidServerDirect(builder, id, partition, name.c_str(),
                                                                   hash.c_str(), 0, number));
    };
    std::string bundle;
    for (const auto* row :
         *flatbuffers::GetRoot<AssetBundleVersionAndroidsServer>(assetTable.data())->List()) {
        add(row->AssetBundleName()->str(), row->AssetBundleHash()->str(), row->PartitionNumber(),
            row->PatchNumber());
        bundle = row->AssetBundleName()->str();
    }
    int last = patch;
    for (int i = 1; i <= count; ++i) {
        std::size_t before = rows.size();
        std::string hashes;
        for (const auto& release : releases)
            if (release->patch == i) hashes += release->hash;
        add("PatchDataHashString", "new" + std::to_string(last + i) + hashes.substr(0, 100), 1, last + i);
        for (const auto& release : releases)
            if (release->patch == i) add(release->name, release->hash, 1, last + i);
        if (rows.size() == before + 1) add(bundle, "", 1, last + i);
    }
    builder.Finish(CreateAssetBundleVersionAndroidsServerDirect(builder, &rows));
    return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

}  // namespace sample
