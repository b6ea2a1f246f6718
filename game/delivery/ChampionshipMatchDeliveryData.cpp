#include "game/delivery/ChampionshipMatchDeliveryData.h"

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"

namespace game {

void ChampionshipMatchDeliveryData::Side::SetUp(const std::shared_ptr<UserProfile>& profile, int cpuEmblemID,
                                                const std::string& cpuName, int cpuOver) {
    if (!profile) {
        *this = {cpuEmblemID, UniformDatabase::Get(ConfigDatabase::GetConfigKeyInt("CS_CPU_UNIFORM_ID")),
                 cpuOver, cpuName};
        return;
    }
    auto uniform = ItemDatabaseExtention::GetUniformMaster(*profile);
    *this = {ItemDatabaseExtention::GetUserDataEmblemId(*profile),
             uniform ? *uniform : UniformDatabase::Get(1), profile->ovr, profile->name};
}

}  // namespace game
