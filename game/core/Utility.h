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

// Small operations that every screen uses. Records have theirs in net/DataBasis.h, enumerations in
// EnumNames.h, scene objects in ObjectUtility.h.
namespace game::Utility {

// Calls a callback if there is one.
template <class Callback, class... Arguments>
void CallAction(const Callback& callback, Arguments&&... arguments) {
    if (callback) callback(std::forward<Arguments>(arguments)...);
}

// Lists used as stacks: the top is element 0.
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

template <class T>
bool IsAllContains(const std::vector<T>& self, const std::vector<T>& list) {
    return std::all_of(self.begin(), self.end(), [&](const T& item) {
        return std::find(list.begin(), list.end(), item) != list.end();
    });
}

// The distinct elements in the order of their first occurrence.
template <class T>
std::vector<T> GetListExceptDuplication(const std::vector<T>& list) {
    std::vector<T> distinct;
    std::unordered_set<T> seen;
    for (const T& item : list)
        if (seen.insert(item).second) distinct.push_back(item);
    return distinct;
}

// The same over all values of a dictionary of lists.
template <class Map>
auto GetListExceptDuplicationFromDic(const Map& dictionary) {
    typename Map::mapped_type all;
    for (const auto& [key, list] : dictionary) all.insert(all.end(), list.begin(), list.end());
    return GetListExceptDuplication(all);
}

// Numbers and texts.
std::string Separate(std::int64_t num);  // 1,234,567 with the device's separator
bool IsZenkaku(std::string_view text);   // holds characters beyond the plain ones
std::string EraseUtfBom(std::string text);
std::string BytesToHexString(std::span<const std::uint8_t> bytes);
int RandomBelow(int count);  // from 0 on
bool RandomByPercent(int percent);
int Get2DFigureEdgeNumByVertexNum(int vertexNum);

// Seconds since 1970. A time that isn't marked as universal is the device's.
std::int64_t DateTimeToUnixTime(const DateTime& dateTime);
DateTime UnixTimeToDateTime(std::int64_t second);
DateTime UnixTimeToDateTime(std::string_view second);  // throws when it is no number
bool TryUnixTimeToDateTime(std::string_view second, DateTime& result);

// Paths.
std::string ErasePathEndSeparator(std::string path);
std::string PathCombine(std::string_view path1, std::string_view path2);
void FolderCopy(const std::string& sourcePath, const std::string& destPath, bool isSubTarget,
                bool isOverwrite);

// The colour of a code like "#RRGGBB" or "#RRGGBBAA"; anything else is logged and white.
engine::Color GetHtmlStringColor(const std::string& colorCode);

// Ends the program after an error that left nothing to go on with.
void ApplicationForceQuitWithError(const std::string& message, const std::string& error);

void PartytrackSendEvent(int eventId);  // only logs

}  // namespace game::Utility
