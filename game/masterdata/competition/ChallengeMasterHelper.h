#pragma once
#include <array>
#include <string>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"

namespace game {

// Localized names and descriptions for the stages, matches and missions in challenge mode.
struct ChallengeMasterHelper {
    static constexpr const char* DescripsionKey = "CHALLENGE_BONUS_{0}_DESCRIPTION";

    // Returns the types of a match's three missions; 0 means no mission.
    static std::array<int, 3> GetMissionTypes(const ChallengeMatchMaster& match);

    // Returns the description of a mission. `missionNo` is 1 to 3; any other value is treated as 1.
    std::string GetMatchMissionName(const ChallengeMatchMaster& challengeMatch, int missionNo) const;
    std::string GetMatchName(int id) const;
    std::string GetStageName(int id) const;
};

}  // namespace game
