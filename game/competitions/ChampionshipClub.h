#pragma once
#include "engine/core/Routine.h"
#include "game/net/ChampionshipRecords.h"
#include "game/net/RequestMode.h"

namespace game {

// A club as displayed on the championship screens. If its profile is unknown, it is displayed as a
// computer-controlled club.
struct ChampionshipClub {
    std::string Name;  // entered by the club's owner; may contain markup tags (see EscapeTags)
    int EmblemID = 0;
    std::shared_ptr<UserProfile> Profile;  // null for computer-controlled clubs

    // Returns the club of a championship entry. If `entry` is null, returns a computer-controlled club. All
    // computer-controlled clubs have the same name and emblem.
    static ChampionshipClub Of(const std::shared_ptr<ChampionshipUser>& entry,
                               const List<UserProfile>& profiles);

    // Returns the club of this player. 0 stands for a computer-controlled club.
    static ChampionshipClub Of(int userID, const List<UserProfile>& profiles);

    // Returns the club as displayed in fixtures and standings. There, computer-controlled clubs have another
    // name than in the panels for single matches.
    ChampionshipClub AsListed() const;

    void ShowProfile() const;  // opens the club's profile screen, if it has a profile
};

// Fetches the profiles of all members that aren't computer-controlled. If the request fails, the returned
// list has no value (see HasValue).
engine::Task<List<UserProfile>> FetchProfiles(List<ChampionshipUser> members,
                                              RequestMode mode = RequestMode::Foreground);

}  // namespace game
