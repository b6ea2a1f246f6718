#pragma once
#include <optional>
#include <string>

#include "game/delivery/ResultType.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/PlayerRecords.h"

namespace game {

// Data for the replay of a championship match: the two clubs and the result.
struct ChampionshipMatchDeliveryData {
    enum class MatchUserType { User, CPU };

    struct Side {
        int EmblemID = 1;
        std::optional<UniformMaster> Uniform;
        int Over = 0;  // total power of the club's team
        std::string Name;

        // Sets the club's data from `profile`. If that is null, the club is computer-controlled, and its data
        // is taken from the other arguments.
        void SetUp(const std::shared_ptr<UserProfile>& profile, int cpuEmblemID, const std::string& cpuName,
                   int cpuOver);
    };
    Side Home, Away;
    game::ResultType ResultType = game::ResultType::Win;
    // Specifies whether the opponent is a player or a computer-controlled club.
    MatchUserType UserType = MatchUserType::CPU;
};

}  // namespace game
