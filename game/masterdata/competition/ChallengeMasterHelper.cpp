#include "game/masterdata/competition/ChallengeMasterHelper.h"

#include "game/core/TextManager.h"
#include "game/masterdata/competition/ChallengeStageDatabase.h"

namespace game {

std::string ChallengeMasterHelper::GetMatchMissionName(const ChallengeMatchMaster& challengeMatch,
                                                       int missionNo) const {
    int type = missionNo == 3   ? challengeMatch.MissionType3
               : missionNo == 2 ? challengeMatch.MissionType2
                                : challengeMatch.MissionType1;
    return TextManager::Instance().GetString(Format(DescripsionKey, type));
}

std::string ChallengeMasterHelper::GetMatchName(int id) const {
    return TextManager::Instance().GetString(ChallengeMatchDatabase::Get(id).NameTk);
}

std::string ChallengeMasterHelper::GetStageName(int id) const {
    return TextManager::Instance().GetString(ChallengeStageDatabase::Get(id).NameTk);
}

}  // namespace game
