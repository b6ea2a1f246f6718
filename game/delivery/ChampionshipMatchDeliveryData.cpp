/*
 * Fills one side of a championship match from one of two sources: a player's profile, or the
 * values passed in for a computer-controlled club.
 */
#include "game/delivery/ChampionshipMatchDeliveryData.h"

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/ItemDatabaseExtention.h"

namespace game {

void ChampionshipMatchDeliveryData::Side::SetUp(const std::shared_ptr<UserProfile>& profile, int cpuEmblemID,
                                                const std::string& cpuName, int cpuOver) {
    if (!profile) {
        EmblemID = cpuEmblemID;
        // Computer-controlled clubs share one kit, whose ID comes from the configuration table.
        Uniform = UniformDatabase::Get(ConfigDatabase::GetConfigKeyInt("CS_CPU_UNIFORM_ID"));
        Over = cpuOver;
        Name = cpuName;
        return;
    }

    constexpr int defaultUniformID = 1;
    const auto uniform = ItemDatabaseExtention::GetUniformMaster(*profile);
    EmblemID = ItemDatabaseExtention::GetUserDataEmblemId(*profile);
    // A profile without a kit gets kit 1, so Uniform is set on both paths.
    Uniform = uniform ? *uniform : UniformDatabase::Get(defaultUniformID);
    Over = profile->ovr;
    Name = profile->name;
}

}  // namespace game
