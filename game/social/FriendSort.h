#pragma once
#include <boost/describe/enum.hpp>
#include <vector>

#include "game/social/FriendListItemData.h"
#include "game/ui/lists/SortDialog.h"

namespace game {

enum class FriendSortType { Non, LastLogin, CSDivision, ClubName, ClubLevel };
BOOST_DESCRIBE_ENUM(FriendSortType, Non, LastLogin, CSDivision, ClubName, ClubLevel)

struct FriendSortExtensions {
    // The sort is stable. Last logins are sorted by the time that has passed since then.
    static std::vector<FriendListItemData> GetSortedNodeList(std::vector<FriendListItemData> clubs,
                                                             FriendSortType sortSelectType, bool isAscending);
};

class SortFriendDialog : public SortDialog {
public:
    static engine::Task<std::optional<FriendSortType>> Choose();  // also saves the choice

    BOOST_DESCRIBE_CLASS(SortFriendDialog, (SortDialog), (), (), ())
};

}  // namespace game
