#pragma once
#include <optional>
#include <string>

#include "game/delivery/ResultType.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

// The two sides of a championship match, as its replay shows them.
struct ChampionshipMatchDeliveryData {
    enum class MatchUserType { User, CPU };

    struct Side {
        int EmblemID = 1;
        std::optional<UniformMaster> Uniform;
        int Over = 0;  // power
        std::string Name;

        // A computer club has no profile: the rest tells of it.
        void SetUp(const std::shared_ptr<UserProfile>& profile, int cpuEmblemID, const std::string& cpuName,
                   int cpuOver);
    };
    Side Home, Away;
    game::ResultType ResultType = game::ResultType::Win;
    MatchUserType UserType = MatchUserType::CPU;  // the opponent
};

}  // namespace game
