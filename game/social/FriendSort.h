#pragma once
#include <boost/describe/enum.hpp>
#include <vector>

#include "game/social/FriendListItemData.h"
#include "game/ui/lists/SortDialog.h"

namespace game {

enum class FriendSortType { Non, LastLogin, CSDivision, ClubName, ClubLevel };
BOOST_DESCRIBE_ENUM(FriendSortType, Non, LastLogin, CSDivision, ClubName, ClubLevel)

struct FriendSortExtensions {
    // Returns the sorted clubs. Clubs with equal values keep their order. For LastLogin, ascending order
    // means that the latest login comes first.
    static std::vector<FriendListItemData> GetSortedNodeList(std::vector<FriendListItemData> clubs,
                                                             FriendSortType sortSelectType, bool isAscending);
};

// Lets the player choose the sort order of the friend list.
class SortFriendDialog : public SortDialog {
public:
    // Saves and returns the chosen sort order, or returns nothing if the player cancels.
    static engine::Task<std::optional<FriendSortType>> Choose();

    BOOST_DESCRIBE_CLASS(SortFriendDialog, (SortDialog), (), (), ())
};

}  // namespace game
