/*
 * Converts download progress to text and back, one "KEY,VALUE" line per field. FromText starts
 * from the defaults and overwrites a field when its key turns up, so lines may come in any order,
 * unknown keys are ignored and the last duplicate wins. The key names in ToText and FromText must
 * match, or that field is lost on reading.
 */
#include "game/assets/DownloadState.h"

#include "game/core/ParseNumber.h"

namespace game {
namespace {

int ParseIntOrZero(std::string_view text) { return ParseNumber<int>(text).value_or(0); }

// Returns the part of `text` before the first delimiter, and removes that part and the delimiter from `text`.
std::string_view TakeField(std::string_view& text, std::string_view delimiters) {
    std::string_view part = text.substr(0, text.find_first_of(delimiters));
    // Without a delimiter, `part` is the whole text and size() + 1 is one too many, so the minimum
    // caps it: "true" gives min(4, 5) = 4.
    text.remove_prefix(std::min(text.size(), part.size() + 1));
    return part;
}

}  // namespace

std::string DownloadState::ToText() const {
    return "FirstDownloadDataHashString," + FirstDownloadHashString +
           "\nFirstDownloadLoadedPartitionNumber," + std::to_string(FirstDownloadLoadedPartitionNumber) +
           "\nIsFirstDownloadDone," + (IsFirstDownloadDone ? "true" : "false") + "\nCurrentPatchNumber," +
           CurrentPatchNumber + "\nNextPatchHashString," + NextPatchHashString +
           "\nNextPatchLoadedPartitionNumber," + std::to_string(NextPatchLoadedPartitionNumber);
}

DownloadState DownloadState::FromText(std::string_view text) {
    DownloadState state;
    while (!text.empty()) {
        // A "\r\n" ending yields an extra empty line, whose empty key matches no field.
        std::string_view line = TakeField(text, "\r\n");
        const std::string_view key = TakeField(line, ",");
        const std::string_view value = TakeField(line, ",");
        if (key == "FirstDownloadDataHashString") state.FirstDownloadHashString = value;
        if (key == "FirstDownloadLoadedPartitionNumber")
            state.FirstDownloadLoadedPartitionNumber = ParseIntOrZero(value);
        if (key == "IsFirstDownloadDone") state.IsFirstDownloadDone = value == "true";
        if (key == "CurrentPatchNumber") state.CurrentPatchNumber = value;
        if (key == "NextPatchHashString") state.NextPatchHashString = value;
        if (key == "NextPatchLoadedPartitionNumber")
            state.NextPatchLoadedPartitionNumber = ParseIntOrZero(value);
    }
    return state;
}

int DownloadState::CurrentPatch() const { return ParseIntOrZero(CurrentPatchNumber); }

}  // namespace game
