#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipRecords.h"

namespace game {

// A club of the championship as its screens show it. One without a profile is shown as a computer club.
struct ChampionshipClub {
    std::string Name;  // as its owner typed it
    int EmblemID = 0;
    std::shared_ptr<UserProfile> Profile;  // null: there is no way to it

    // The club of an entry, which may be missing. Computer clubs have one name.
    static ChampionshipClub Of(const std::shared_ptr<ChampionshipUser>& entry,
                               const List<UserProfile>& profiles);

    static ChampionshipClub Of(int userID, const List<UserProfile>& profiles);

    void ShowProfile() const;  // opens it
};

// The profiles of those members whom players own. Absent when the request failed.
engine::Answer<List<UserProfile>> FetchProfiles(List<ChampionshipUser> members, bool isInBackground = false,
                                                bool isQuiet = false);

}  // namespace game
