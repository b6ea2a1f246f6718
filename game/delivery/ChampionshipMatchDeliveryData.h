#pragma once
#include <optional>
#include <string>

#include "game/delivery/ResultType.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

// The two sides of a championship match, for its replay.
struct ChampionshipMatchDeliveryData {
    enum class MatchUserType { User, CPU };

    struct Side {
        int EmblemID = 1;
        std::optional<UniformMaster> Uniform;
        int Over = 0;  // power
        std::string Name;

        // Computer clubs have no profile; they are described by the other arguments.
        void SetUp(const std::shared_ptr<UserProfile>& profile, int cpuEmblemID, const std::string& cpuName,
                   int cpuOver);
    };
    Side Home, Away;
    game::ResultType ResultType = game::ResultType::Win;
    MatchUserType UserType = MatchUserType::CPU;  // type of the opponent
};

}  // namespace game
