#pragma once
#include <string>
#include <vector>

namespace game {

// What is to be downloaded: bundles in partitions, partitions in patches.
struct AssetBundleDataStructure {
    // A row of one of these names is no bundle: it carries the hash of its patch.
    static constexpr const char* FirstDownloadDataHashString = "FirstDownloadDataHashString";
    static constexpr const char* PatchDataHashString = "PatchDataHashString";

    // A row of the table of bundles.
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

    // The unit of resume: either all its bundles are there, or it is fetched again.
    struct PartitionData {
        int PartitionNumber = 0;
        std::vector<AssetBundleData> AssetBundleDataList;
    };
};

}  // namespace game
