#pragma once
#include <boost/describe/enum.hpp>
#include <optional>
#include <vector>

#include "game/social/FriendListItemData.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

enum class FriendSortType { Non, LastLogin, CSDivision, ClubName, ClubLevel };
BOOST_DESCRIBE_ENUM(FriendSortType, Non, LastLogin, CSDivision, ClubName, ClubLevel)

struct FriendSortExtensions {
    // Clubs that are equal keep their order. Logins count by how long ago they were.
    static std::vector<FriendListItemData> GetSortedNodeList(std::vector<FriendListItemData> clubs,
                                                             FriendSortType sortSelectType, bool isAscending);
};

// Chooses by what friends are sorted, and remembers it. Its toggles bear the names of the sort types.
class SortFriendDialog : public ButtonDialog {
public:
    static engine::Answer<std::optional<FriendSortType>> Choose();  // nothing when it was cancelled

private:
    ObjectPtr Toggles;

    BOOST_DESCRIBE_CLASS(SortFriendDialog, (ButtonDialog), (), (), (Toggles))
};

}  // namespace game
