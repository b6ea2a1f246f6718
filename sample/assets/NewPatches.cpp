#include "sample/assets/NewPatches.h"

#include <algorithm>
#include <string>

#include "generated/masterdata/m_assetbundle_version_android_generated.h"

namespace sample {

// A bundle that is there already is released once more.
std::vector<std::uint8_t> WithNewPatches(const std::vector<std::uint8_t>& assetTable, int count) {
    using namespace MasterData;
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
    for (int i = 0; i < count; ++i) {
        int number = patch + 1;
        add("PatchDataHashString", "new" + std::to_string(number), 1, number);
        add(bundle, "", 1, number);
    }
    builder.Finish(CreateAssetBundleVersionAndroidsServerDirect(builder, &rows));
    return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

}  // namespace sample
