#pragma once
#include <string>

#include "game/core/DateTime.h"
#include "game/net/ProfileMessages.h"

namespace game {

// A club as displayed in the friend lists.
struct FriendListItemData {
    enum class ButtonSetType { Non, FriendList, RequestList, SentList, SearchView };

    int UserID = 0;
    std::string GameID;  // ID displayed to players
    int EmblemID = 0;    // item ID
    int CaptainFootballerID = 0;
    std::string ClubName;
    int ClubLv = 0;
    int DivisionID = 0;
    DateTime LastLoginDate;
    ButtonSetType buttonSetType = ButtonSetType::Non;

    // Search results display the emblem that was chosen when the club was created.
    static FriendListItemData Of(const UserProfile& profile, ButtonSetType buttons);
    static FriendListItemData Of(const MessageUserGetUserProfile::MessageReceiveData& club);
    int EmblemPicture() const;  // 0 if there is no emblem or if it has expired
};

}  // namespace game
