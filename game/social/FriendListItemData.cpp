#include "game/social/FriendListItemData.h"

#include "game/masterdata/item/ItemDatabaseExtention.h"
#include "game/net/PlayerRecords.h"
#include "game/ui/MenuUtility.h"

namespace game {

FriendListItemData FriendListItemData::Of(const UserProfile& profile, ButtonSetType buttons) {
    FriendListItemData data;
    data.UserID = profile.user_id;
    data.GameID = profile.id_game;
    data.EmblemID = buttons == ButtonSetType::SearchView
                        ? profile.base_emblem_id
                        : ItemDatabaseExtention::GetEquipId(profile.base_emblem_id, profile.equip_emblem_id);
    data.CaptainFootballerID = profile.captain_footballer_id;
    data.ClubName = profile.name;
    data.ClubLv = profile.level;
    data.DivisionID = profile.division_rank;
    data.LastLoginDate = MenuUtility::ConvertServerTimeToClientTime(profile.last_login_date)
                             .value_or(MenuUtility::CurrentTime());
    data.buttonSetType = buttons;
    return data;
}

int FriendListItemData::EmblemPicture() const {
    auto item = ItemDatabase::TryGet(EmblemID);
    if (!item) return 0;
    auto end = MenuUtility::ConvertServerTimeToClientTime(item->ValidityDt);
    return end && *end < MenuUtility::CurrentTime() ? 0 : item->ItemParam1;
}

}  // namespace game
