#pragma once
#include <string>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// Another club, as lists of friends show it.
struct FriendListItemData {
    enum class ButtonSetType { Non, FriendList, RequestList, SentList, SearchView };

    int UserID = 0;
    std::string GameID;  // the public one
    int EmblemID = 0;    // an item
    int CaptainFootballerID = 0;
    std::string ClubName;
    int ClubLv = 0;
    int DivisionID = 0;
    DateTime LastLoginDate;
    ButtonSetType buttonSetType = ButtonSetType::Non;

    // A search shows the emblem that a club began with.
    static FriendListItemData Of(const UserProfile& profile, ButtonSetType buttons);
    static FriendListItemData Of(const MessageUserGetUserProfile::MessageReceiveData& club);
    int EmblemPicture() const;  // 0 when the emblem is missing or has expired
};

}  // namespace game
