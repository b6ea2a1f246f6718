#pragma once
#include <boost/describe/enum.hpp>
#include <vector>

#include "game/social/FriendListItemData.h"
#include "game/ui/lists/SortDialog.h"

namespace game {

enum class FriendSortType { Non, LastLogin, CSDivision, ClubName, ClubLevel };
BOOST_DESCRIBE_ENUM(FriendSortType, Non, LastLogin, CSDivision, ClubName, ClubLevel)

struct FriendSortExtensions {
    // Clubs that are equal keep their order. Logins count by how long ago they were.
    static std::vector<FriendListItemData> GetSortedNodeList(std::vector<FriendListItemData> clubs,
                                                             FriendSortType sortSelectType, bool isAscending);
};

class SortFriendDialog : public SortDialog {
public:
    static engine::Answer<std::optional<FriendSortType>> Choose();  // and remembers it

    BOOST_DESCRIBE_CLASS(SortFriendDialog, (SortDialog), (), (), ())
};

}  // namespace game
