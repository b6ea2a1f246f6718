/*
 * Converts two kinds of server data into the one form that the friend rows and dialogs display.
 * The overload for a full profile first builds a UserProfile and passes it to the other overload,
 * so the rules for emblem and login time exist once.
 */
#include "game/social/FriendListItemData.h"

#include "game/net/PlayerRecords.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/ui/MenuUtility.h"

namespace game {

FriendListItemData FriendListItemData::Of(const UserProfile& profile, ButtonSetType buttons) {
    FriendListItemData item;
    item.UserID = profile.user_id;
    item.GameID = profile.id_game;
    item.EmblemID = profile.base_emblem_id;
    // Search results keep the base emblem, while the other views take the equipped emblem into
    // account.
    if (buttons != ButtonSetType::SearchView)
        item.EmblemID = ItemDatabaseExtention::GetEquipId(profile.base_emblem_id, profile.equip_emblem_id);
    item.CaptainFootballerID = profile.captain_footballer_id;
    item.ClubName = profile.name;
    item.ClubLv = profile.level;
    item.DivisionID = profile.division_rank;
    // If the server time can't be converted, the current time is used, so the club appears to have
    // just logged in.
    item.LastLoginDate = MenuUtility::ConvertServerTimeToClientTime(profile.last_login_date)
                             .value_or(MenuUtility::CurrentTime());
    item.buttonSetType = buttons;
    return item;
}

FriendListItemData FriendListItemData::Of(const MessageUserGetUserProfile::MessageReceiveData& club) {
    UserProfile profile;
    profile.user_id = club.user_id;
    profile.id_game = club.id_game;
    profile.name = club.name;
    profile.base_emblem_id = club.base_emblem_id;
    profile.equip_emblem_id = club.equip_emblem_id;
    profile.level = club.level;
    profile.division_rank = club.division_rank;
    profile.last_login_date = club.last_login_date;

    // The team refers to its captain by the ID of the club's own entry, but the display needs the
    // card ID. If the captain's entry has id 501 and footballer_id 20, the result is 20. Without a
    // team or a matching entry, the captain keeps the default value of UserProfile.
    for (const auto& footballer : club.user_footballer_list)
        if (club.user_team && footballer->id == club.user_team->user_footballer_captain_id)
            profile.captain_footballer_id = footballer->footballer_id;
    return Of(profile, ButtonSetType::Non);
}

// Validates the stored ID on each call; FriendListItem hides the emblem if the result is not above
// 0.
int FriendListItemData::EmblemImageIndex() const { return ItemDatabaseExtention::GetValidEmblem(EmblemID); }

}  // namespace game
