#pragma once
#include <array>
#include <string>

#include "game/masterdata/competition/ChallengeMatchDatabase.h"

namespace game {

// Texts of the challenge mode's stages, matches and missions.
struct ChallengeMasterHelper {
    static constexpr const char* DescripsionKey = "CHALLENGE_BONUS_{0}_DESCRIPTION";

    static std::array<int, 3> GetMissionTypes(const ChallengeMatchMaster& match);  // 0: it has fewer

    // What one of a match's three missions asks for; a number that is none of them means the first.
    std::string GetMatchMissionName(const ChallengeMatchMaster& challengeMatch, int missionNo) const;
    std::string GetMatchName(int id) const;
    std::string GetStageName(int id) const;
};

}  // namespace game
