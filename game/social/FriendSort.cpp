/*
 * Sorts clubs by one key in either direction and lets the player pick that key. GetSortedNodeList
 * compares names by the rules of the selected language and other keys as numbers; both paths end
 * in SortClubs. Choose only opens the dialog on the saved key and stores the new one, so its
 * caller has to sort the list afterwards.
 */
#include "game/social/FriendSort.h"

#include <algorithm>
#include <map>

#include "engine/core/Register.h"
#include "engine/text/NameCollator.h"
#include "game/core/EnumAttribute.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"

namespace game {
namespace {

// Returns the locale for sorting names in the selected language.
std::string LocaleCode() {
    static const std::map<std::string, std::string> codes = {
        {"jpn", "ja"}, {"ger", "de"}, {"fra", "fr"},      {"ita", "it"},
        {"spa", "es"}, {"sch", "zh"}, {"tch", "zh_Hant"}, {"hkg", "zh_Hant"}};
    auto code = codes.find(TextManager::Instance().Getlanguage());
    return code == codes.end() ? "en" : code->second;
}

// Non and ClubName give 0 for each club, which would leave the order unchanged. Names therefore go
// through the collator instead.
double GetSortValue(const FriendListItemData& club, FriendSortType sortType) {
    switch (sortType) {
        case FriendSortType::LastLogin:
            // The later the login, the smaller the value. In ascending order, the latest login comes first.
            return DateTime() - club.LastLoginDate;
        case FriendSortType::CSDivision:
            return club.DivisionID;
        case FriendSortType::ClubLevel:
            return club.ClubLv;
        default:
            return 0;
    }
}

// Clubs with equal values keep their order, even if the sort order is descending.
template <class IsBefore>
void SortClubs(std::vector<FriendListItemData>& clubs, bool isAscending, IsBefore isBefore) {
    // Descending order swaps the arguments instead of negating the result. For two clubs at level
    // 5, both calls then return false, as a strict ordering requires; negation would return true
    // both ways.
    std::ranges::stable_sort(
        clubs, [&](const auto& a, const auto& b) { return isAscending ? isBefore(a, b) : isBefore(b, a); });
}

}  // namespace

std::vector<FriendListItemData> FriendSortExtensions::GetSortedNodeList(std::vector<FriendListItemData> clubs,
                                                                        FriendSortType sortType,
                                                                        bool isAscending) {
    if (sortType == FriendSortType::ClubName) {
        const engine::NameCollator names(LocaleCode());
        SortClubs(clubs, isAscending,
                  [&](const auto& a, const auto& b) { return names.IsBefore(a.ClubName, b.ClubName); });
    } else {
        SortClubs(clubs, isAscending, [&](const auto& a, const auto& b) {
            return GetSortValue(a, sortType) < GetSortValue(b, sortType);
        });
    }
    return clubs;
}

engine::Task<std::optional<FriendSortType>> SortFriendDialog::Choose() {
    const auto savedType =
        static_cast<FriendSortType>(SaveDataUtility::GetInt(SaveDataUtility::KeyFriendSortID));
    const auto chosen = co_await Make<SortFriendDialog>(Buttons::Selection)->AskForOrder(savedType);
    if (chosen) {
        // Stores the enumerator's number, such as 3 for ClubName, so reordering the enumerators
        // would change the meaning of existing saves.
        SaveDataUtility::Set(SaveDataUtility::KeyFriendSortID, static_cast<int>(*chosen));
        SaveDataUtility::SaveUserData();
    }
    co_return chosen;
}

REGISTER_COMPONENT(SortFriendDialog)

}  // namespace game
