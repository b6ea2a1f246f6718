/*
 * Turns championship entries into clubs for display and fetches the profiles needed for this.
 * FetchProfiles requests the profiles of members with a user ID, and Of then searches such a list
 * for one club. If it finds none, the club counts as computer-controlled, which AsListed and
 * ShowProfile recognize by the null profile.
 */
#include "game/competitions/ChampionshipClub.h"

#include "game/core/TextManager.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

ChampionshipClub ChampionshipClub::Of(const std::shared_ptr<ChampionshipUser>& entry,
                                      const List<UserProfile>& profiles) {
    // Other entries get the ID 0, which never matches a profile.
    const bool isUserClub = entry && entry->type == ChampionshipUser::TeamType::UserData;
    return Of(isUserClub ? entry->user_id : 0, profiles);
}

ChampionshipClub ChampionshipClub::Of(int userID, const List<UserProfile>& profiles) {
    for (const auto& profile : profiles)
        if (userID > 0 && profile && profile->user_id == userID)
            return {profile->name, ItemDatabaseExtention::GetUserDataEmblemId(*profile), profile};
    // The config value is itself a text key, whereas AsListed uses the text with the key
    // CS_CPU_NAME_TEXT directly.
    return {TextOf(ConfigDatabase::GetConfig<std::string>("CS_CPU_NAME_TEXT")),
            ConfigDatabase::GetConfigKeyInt("CS_CPU_EMBLEM_NUMBER"), nullptr};
}

ChampionshipClub ChampionshipClub::AsListed() const {
    ChampionshipClub club = *this;
    if (!club.Profile) club.Name = TextOf("CS_CPU_NAME_TEXT");
    return club;
}

void ChampionshipClub::ShowProfile() const {
    if (!Profile) return;
    auto club = std::make_shared<ClubProfileDeliveryData>();
    club->UserID = Profile->user_id;
    club->GameID = Profile->id_game;
    GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile, club);
}

engine::Task<List<UserProfile>> FetchProfiles(List<ChampionshipUser> members, RequestMode mode) {
    std::vector<int> userIDs;
    for (const auto& member : members)
        if (member && member->user_id > 0) userIDs.push_back(member->user_id);
    // Sends no request if there is nobody to look up. The empty list has a value, so callers don't
    // take it for a failure.
    if (userIDs.empty()) co_return Empty;

    auto users = UserDataManager::Instance();
    if (!co_await users->GetProfileList(userIDs, mode)) co_return List<UserProfile>();
    const auto& profiles = users->SearchUserProfile;
    co_return profiles.HasValue() ? profiles : List<UserProfile>(Empty);
}

}  // namespace game
