#pragma once
#include <string>
#include <vector>

namespace game {

// Structure of the downloadable data: patches consist of partitions, and partitions of bundles.
struct AssetBundleDataStructure {
    // If a row in the master table of bundles has one of these names, it contains the hash of a whole patch
    // instead of a single bundle.
    static constexpr const char* FirstDownloadDataHashString = "FirstDownloadDataHashString";
    static constexpr const char* PatchDataHashString = "PatchDataHashString";

    // A row of the master table that lists all bundles.
    struct AssetBundleVersionData {
        int PartitionNumber = 0;
        std::string AssetBundleName;  // path relative to the bundle folder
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

    // A group of bundles that are downloaded together. If a download is interrupted, it resumes after the
    // last complete group.
    struct PartitionData {
        int PartitionNumber = 0;
        std::vector<AssetBundleData> AssetBundleDataList;
    };
};

}  // namespace game
