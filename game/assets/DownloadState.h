#pragma once
#include <string>
#include <string_view>

namespace game {

// The download progress of a set of bundles. Stored on the device as a text file with one KEY,VALUE pair per
// line. By default, nothing has been downloaded yet.
struct DownloadState {
    std::string FirstDownloadHashString = "empty";  // hash of the first patch, to detect changes
    int FirstDownloadLoadedPartitionNumber = 0;     // last downloaded partition of the first patch; 0: none
    bool IsFirstDownloadDone = false;
    // Number of the latest patch that has been downloaded completely. "0": none since the first patch.
    std::string CurrentPatchNumber = "0";
    // The patches after the first one are downloaded one at a time. These fields contain the hash of the
    // latest patch whose download has started, and its last downloaded partition (0: none).
    std::string NextPatchHashString = "empty";
    int NextPatchLoadedPartitionNumber = 0;

    std::string ToText() const;
    // Parses the result of ToText. Uses the default for each missing or malformed value.
    static DownloadState FromText(std::string_view text);

    int CurrentPatch() const;  // CurrentPatchNumber as an integer, or 0 if it is malformed
};

}  // namespace game
