#pragma once
#include <string>
#include <vector>

namespace game {

// Structure of the downloadable data: patches consist of partitions, and partitions of bundles.
struct AssetBundleDataStructure {
    // Rows with one of these names don't describe a bundle. They contain the hash of their patch.
    static constexpr const char* FirstDownloadDataHashString = "FirstDownloadDataHashString";
    static constexpr const char* PatchDataHashString = "PatchDataHashString";

    // A row of the bundle table.
    struct AssetBundleVersionData {
        int PartitionNumber = 0;
        std::string AssetBundleName;  // a relative path
        std::string AssetBundleHash;
        int ResidentCacheNumber = 0;
        int PatchNumber = 0;
        std::string Language;
    };

    struct AssetBundleData {
        std::string AssetBundleName;
        std::string Hash;
        int ResidentCacheNumber = 0;
    };

    // Unit of progress: an interrupted download resumes after the last complete partition.
    struct PartitionData {
        int PartitionNumber = 0;
        std::vector<AssetBundleData> AssetBundleDataList;
    };
};

}  // namespace game
