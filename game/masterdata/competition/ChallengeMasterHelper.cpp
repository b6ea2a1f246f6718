/*
 * Finds texts for challenge mode. Match and stage names go from an ID through a master row to its
 * text key, while a mission's text key is built from its type number.
 */
#include "game/masterdata/competition/ChallengeMasterHelper.h"

#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"

namespace game {

std::array<int, 3> ChallengeMasterHelper::GetMissionTypes(const ChallengeMatchMaster& match) {
    return {match.MissionType1, match.MissionType2, match.MissionType3};
}

std::string ChallengeMasterHelper::GetMatchMissionName(const ChallengeMatchMaster& challengeMatch,
                                                       int missionNo) const {
    const std::array<int, 3> missionTypes = GetMissionTypes(challengeMatch);
    const bool isValidNo = missionNo >= 1 && missionNo <= 3;
    // Mission numbers start at 1 but the array at 0, so 2 selects MissionType2. The range check
    // must come first, because 0 or 4 would index outside the array.
    const int missionType = isValidNo ? missionTypes[missionNo - 1] : missionTypes[0];
    return TextOf(Format(DescripsionKey, missionType));
}

std::string ChallengeMasterHelper::GetMatchName(int id) const {
    return TextManager::Instance().GetString(ChallengeMatchDatabase::Get(id).NameTk);
}

std::string ChallengeMasterHelper::GetStageName(int id) const {
    return TextManager::Instance().GetString(ChallengeStageDatabase::Get(id).NameTk);
}

}  // namespace game
