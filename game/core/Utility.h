#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "game/core/DateTime.h"

namespace engine {
struct Color;
}

// General helper functions. See also net/DataBasis.h for records, EnumNames.h for enumerations, and
// ObjectUtility.h for scene objects.
namespace game::Utility {

template <class Callback, class... Arguments>
void CallAction(const Callback& callback, Arguments&&... arguments) {
    if (callback) callback(std::forward<Arguments>(arguments)...);
}

// These functions use a vector as a stack. Element 0 is the top.
template <class T>
void Push(std::vector<T>& list, std::type_identity_t<T> item) {
    list.insert(list.begin(), std::move(item));
}
template <class T>
T Pop(std::vector<T>& list) {
    T item = std::move(list.at(0));
    list.erase(list.begin());
    return item;
}
template <class T>
const T& Peek(const std::vector<T>& list) {
    return list.at(0);
}

// Returns true if `list` contains all elements of `self`.
template <class T>
bool IsAllContains(const std::vector<T>& self, const std::vector<T>& list) {
    return std::all_of(self.begin(), self.end(), [&](const T& item) {
        return std::find(list.begin(), list.end(), item) != list.end();
    });
}

// Returns the elements of a list without duplicates, in the order of their first occurrence.
template <class T>
std::vector<T> GetListExceptDuplication(const std::vector<T>& list) {
    std::vector<T> distinct;
    std::unordered_set<T> seen;
    for (const T& item : list)
        if (seen.insert(item).second) distinct.push_back(item);
    return distinct;
}

// Returns the elements of all lists in a map, without duplicates.
template <class Map>
auto GetListExceptDuplicationFromDic(const Map& dictionary) {
    typename Map::mapped_type all;
    for (const auto& [key, list] : dictionary) all.insert(all.end(), list.begin(), list.end());
    return GetListExceptDuplication(all);
}

std::string Separate(std::int64_t num);  // returns "1,234,567", with the separator of the device's locale
bool IsZenkaku(std::string_view text);   // returns true if the string contains non-ASCII characters
bool IsBlank(std::string_view text);     // returns true if the string is empty or contains only spaces
std::string EraseUtfBom(std::string text);
std::string BytesToHexString(std::span<const std::uint8_t> bytes);
int RandomBelow(int count);         // returns a random number from 0 to count - 1
bool RandomByPercent(int percent);  // returns true with this probability
// Returns the number of edges of a polygon, or of a line if there are fewer than three vertices.
int Get2DFigureEdgeNumByVertexNum(int vertexNum);

// Convert between DateTime and Unix time in seconds. Values whose kind isn't Utc count as local time.
// TryUnixTimeToDateTime returns false if the string isn't a number.
std::int64_t DateTimeToUnixTime(const DateTime& dateTime);
DateTime UnixTimeToDateTime(std::int64_t second);
DateTime UnixTimeToDateTime(std::string_view second);  // throws if the string isn't a number
bool TryUnixTimeToDateTime(std::string_view second, DateTime& result);

std::string ErasePathEndSeparator(std::string path);
std::string PathCombine(std::string_view path1, std::string_view path2);
// Copies a folder's files and, if isSubTarget is true, its subfolders, except hidden ones. Logs and throws
// errors.
void FolderCopy(const std::string& sourcePath, const std::string& destPath, bool isSubTarget,
                bool isOverwrite);

// Parses "#RRGGBB" or "#RRGGBBAA". If the code is invalid, logs an error and returns white.
engine::Color GetHtmlStringColor(const std::string& colorCode);

// Logs a fatal error and quits the program.
void ApplicationForceQuitWithError(const std::string& message, const std::string& error);

void PartytrackSendEvent(int eventId);  // currently only writes the event to the log

}  // namespace game::Utility
