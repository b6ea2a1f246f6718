#pragma once
#include <string>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// The club data for a row on the friends screen.
struct FriendListItemData {
    enum class ButtonSetType { Non, FriendList, RequestList, SentList, SearchView };

    int UserID = 0;
    std::string GameID;  // the ID that players see and can search for
    int EmblemID = 0;    // item ID of the emblem
    int CaptainFootballerID = 0;
    std::string ClubName;
    int ClubLv = 0;
    int DivisionID = 0;
    DateTime LastLoginDate;
    ButtonSetType buttonSetType = ButtonSetType::Non;

    // Create the list item of a club. In search results (ButtonSetType::SearchView), it shows the club's base
    // emblem, even if another emblem is equipped.
    static FriendListItemData Of(const UserProfile& profile, ButtonSetType buttons);
    static FriendListItemData Of(const MessageUserGetUserProfile::MessageReceiveData& club);
    int EmblemImageIndex() const;  // index of the emblem image; 0 if there is no emblem or if it has expired
};

}  // namespace game
