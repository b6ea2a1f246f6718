#pragma once
#include <string>
#include <string_view>

namespace game {

// How far the download of a set of bundles got, as kept on the device: six lines of KEY,VALUE. A fresh one
// has no hash of any patch, so that everything is fetched.
struct DownloadState {
    std::string FirstDownloadHashString = "empty";  // of the first patch, when its download began
    int FirstDownloadLoadedPartitionNumber = 0;     // its last complete partition
    bool IsFirstDownloadDone = false;
    std::string CurrentPatchNumber = "0";  // the last complete one of the later patches
    std::string NextPatchHashString = "empty";
    int NextPatchLoadedPartitionNumber = 0;

    std::string ToText() const;
    static DownloadState FromText(
        std::string_view text);  // what is missing or unreadable is as in a fresh one

    int CurrentPatch() const;  // as a number; 0 when it is none
};

}  // namespace game
