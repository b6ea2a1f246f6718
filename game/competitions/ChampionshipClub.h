#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipRecords.h"
#include "game/net/RequestMode.h"

namespace game {

// A club as shown on the championship screens. A club without a profile is shown as a computer club.
struct ChampionshipClub {
    std::string Name;  // as entered by its owner
    int EmblemID = 0;
    std::shared_ptr<UserProfile> Profile;  // null: can't be opened

    // Returns the club of an entry, which may be null. All computer clubs have the same name.
    static ChampionshipClub Of(const std::shared_ptr<ChampionshipUser>& entry,
                               const List<UserProfile>& profiles);

    static ChampionshipClub Of(int userID, const List<UserProfile>& profiles);

    void ShowProfile() const;  // opens the profile screen
};

// Fetches the profiles of the clubs that belong to players. The list has no value if the request failed.
engine::Task<List<UserProfile>> FetchProfiles(List<ChampionshipUser> members,
                                              RequestMode mode = RequestMode::Foreground);

}  // namespace game
