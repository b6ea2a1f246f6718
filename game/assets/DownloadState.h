#pragma once
#include <string>
#include <string_view>

namespace game {

// The download progress of a set of bundles, which is stored on the device as six KEY,VALUE lines. The
// initial state contains no patch hashes, so that all patches are downloaded.
struct DownloadState {
    std::string FirstDownloadHashString = "empty";  // hash of the first patch when its download started
    int FirstDownloadLoadedPartitionNumber = 0;     // last complete partition of the first patch
    bool IsFirstDownloadDone = false;
    std::string CurrentPatchNumber = "0";  // number of the latest complete patch, not counting the first
    // Hash and last complete partition of the latest patch whose download has started.
    std::string NextPatchHashString = "empty";
    int NextPatchLoadedPartitionNumber = 0;

    std::string ToText() const;
    // Missing or malformed values are replaced by their defaults.
    static DownloadState FromText(std::string_view text);

    int CurrentPatch() const;  // CurrentPatchNumber as an integer, or 0 if it is malformed
};

}  // namespace game
