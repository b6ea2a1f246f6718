/*
 * Implements small helpers for text, random numbers, Unix time, colors and folders. Paths are
 * handled as plain text with '/' as the separator. A folder is copied by two functions that call
 * each other: FolderCopy checks and lists one level, and CopyEntry copies a file or hands a
 * subfolder back to FolderCopy. Bad input is answered in different ways: an invalid color is
 * logged and replaced, while an invalid time string or a failed copy throws.
 */
#include "game/core/Utility.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <random>

#include "engine/core/Color.h"
#include "engine/device/Device.h"
#include "game/core/Debug.h"
#include "game/core/EnumNames.h"

namespace game::Utility {

namespace files = std::filesystem;

namespace {

// Copies a file, or a subfolder if isSubTarget is true. Hidden subfolders are skipped.
void CopyEntry(const files::directory_entry& entry, const std::string& destFolder, bool isSubTarget,
               bool isOverwrite) {
    const std::string name = entry.path().filename().string();
    const std::string dest = PathCombine(destFolder, name);
    if (entry.is_regular_file()) {
        // With neither option, copy_file would report an existing destination file as an error and
        // end the whole copy.
        const auto ifExists =
            isOverwrite ? files::copy_options::overwrite_existing : files::copy_options::skip_existing;
        files::copy_file(entry.path(), dest, ifExists);
    } else if (entry.is_directory() && isSubTarget) {
        // Only folders are tested for the leading dot. A file such as ".config" has already been
        // copied by the branch above.
        if (name.starts_with('.'))
            Debug::Log("FolderCopy: ", dest, " call skip");
        else
            FolderCopy(entry.path().string(), dest, isSubTarget, isOverwrite);
    }
}

}  // namespace

// Returns true for "Kind" and "LimitValue", regardless of case.
bool IsRangeMarker(std::string_view memberName) {
    // Only memberName is converted to lower case, so the word must be given in lower case. The
    // lengths must be equal too: "KIND" matches "kind", but "Kinds" doesn't.
    auto matches = [&](std::string_view word) {
        return std::equal(memberName.begin(), memberName.end(), word.begin(), word.end(),
                          [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; });
    };
    return matches("kind") || matches("limitvalue");
}

std::string Separate(std::int64_t num) { return Format("{0:#,0}", num); }

bool IsZenkaku(std::string_view text) {
    // In UTF-8, every byte of a non-ASCII character is 0x80 or higher. Without the cast, such
    // bytes would be negative where char is signed, and never match.
    return std::any_of(text.begin(), text.end(),
                       [](char c) { return static_cast<unsigned char>(c) >= 0x80; });
}

bool IsBlank(std::string_view text) {
    // Includes the wide space of East Asian keyboards. No other character consists of the same bytes.
    constexpr const char* spaces = " \u3000";
    return text.find_first_not_of(spaces) == std::string_view::npos;
}

std::string EraseUtfBom(std::string text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

std::string BytesToHexString(std::span<const std::uint8_t> bytes) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (std::uint8_t byte : bytes) {
        // The high half comes first: 0x3f gives "3f".
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

int RandomBelow(int count) {
    static std::mt19937 random{std::random_device{}()};
    // Both bounds are inclusive, hence count - 1: a count of 6 gives 0 to 5. The count must be at
    // least 1.
    return std::uniform_int_distribution(0, count - 1)(random);
}

// The random number is 0 to 99, so 30 is met by the 30 numbers 0 to 29, 0 is never met and 100
// always is.
bool RandomByPercent(int percent) { return RandomBelow(100) < percent; }

int Get2DFigureEdgeNumByVertexNum(int vertexNum) { return vertexNum >= 3 ? vertexNum : vertexNum - 1; }

// The fraction is cut off towards zero: 1,999,999 microseconds give 1, and -1,500,000 give -1.
std::int64_t DateTimeToUnixTime(const DateTime& dateTime) { return dateTime.UnixMicroseconds() / 1'000'000; }

DateTime UnixTimeToDateTime(std::int64_t second) { return DateTime::FromUnix(second); }

DateTime UnixTimeToDateTime(std::string_view second) {
    DateTime result;
    if (!TryUnixTimeToDateTime(second, result))
        throw std::invalid_argument("not a Unix time: " + std::string(second));
    return result;
}

bool TryUnixTimeToDateTime(std::string_view second, DateTime& result) {
    const char* end = second.data() + second.size();
    std::int64_t seconds = 0;
    const auto read = std::from_chars(second.data(), end, seconds);
    // from_chars stops at the first character that doesn't fit, so "12a" reads 12 but doesn't
    // reach the end. An empty string and a number too large for 64 bits set an error code. On
    // failure, the caller's result is overwritten with a default DateTime.
    const bool isNumber = read.ec == std::errc() && read.ptr == end;
    result = isNumber ? DateTime::FromUnix(seconds) : DateTime();
    return isNumber;
}

std::string ErasePathEndSeparator(std::string path) {
    while (path.ends_with('/')) path.pop_back();
    return path;
}

std::string PathCombine(std::string_view path1, std::string_view path2) {
    // If path2 is empty or only slashes, the search returns npos, and min limits it to the length.
    // "a/" and "/b" give "a/b".
    path2.remove_prefix(std::min(path2.find_first_not_of('/'), path2.size()));
    return ErasePathEndSeparator(std::string(path1)) + '/' + std::string(path2);
}

engine::Color GetHtmlStringColor(const std::string& colorCode) {
    if (auto color = engine::Color::FromHex(colorCode)) return *color;
    Debug::LogError("Color code error", colorCode);
    return {};
}

void ApplicationForceQuitWithError(const std::string& message, const std::string& error) {
    Debug::LogError("ERROR: ", message, " error=[", error, "]");
    std::fflush(nullptr);
    engine::TheDevice().application->Quit();
}

void PartytrackSendEvent(int eventId) { Debug::Log("Partytrack event id=[", eventId, "]"); }

void FolderCopy(const std::string& sourcePath, const std::string& destPath, bool isSubTarget,
                bool isOverwrite) {
    const std::string source = ErasePathEndSeparator(sourcePath);
    const std::string dest = ErasePathEndSeparator(destPath);
    // Compared as text after the slashes at the end are gone, so "a/" and "a" count as the same
    // folder.
    if (source == dest) {
        Debug::LogWarning("FolderCopy: same path=[", source, "]");
        return;
    }
    try {
        if (!files::is_directory(source))
            throw std::runtime_error("FolderCopy: not found sourcePath=[" + source + "]");
        // List all entries before copying, because the destination may be inside the source folder.
        const std::vector<files::directory_entry> entries(files::directory_iterator(source), {});
        files::create_directories(dest);
        for (const auto& entry : entries) CopyEntry(entry, dest, isSubTarget, isOverwrite);
    } catch (const std::exception& error) {
        // Errors from a subfolder pass through here once for each level, so one failure is logged
        // with the paths of every folder above it.
        Debug::LogError("FolderCopy: fail. sourcePath=[", source, "] destPath=[", dest,
                        "] isSubTarget=", isSubTarget, " isOverwrite=", isOverwrite, " e=", error.what());
        throw;
    }
}

}  // namespace game::Utility
