#pragma once
#include <set>
#include <vector>

#include "game/net/club/UserFootballer.h"
#include "game/ui/lists/ListSetBase.h"

namespace game {

// What the training screen foretells and offers, by the rules of the game server but for its luck. Training
// turns footballers into experience; a limit break turns cards of the same person into points (stars) that
// lift the highest level.
struct TrainingRules {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Footballers = std::vector<Footballer>;
    using ListNodeType = ListSetBase::ListNodeType;

    static constexpr std::size_t MaterialListMaxCount = 10;

    static float GetAcquisitionEXPValue(const UserFootballer& base, const Footballers& materials);
    static int GetAcquisitionPtsValue(const Footballers& materials);
    static int GetPrice(const UserFootballer& base, bool isEnhancement);      // of one material
    static int GetRemaining(const UserFootballer& base, bool isEnhancement);  // to the next level or limit

    // A gauge: its value begins at from and rises to value, both between low and high. At the top low and
    // high are the same.
    struct Gauge {
        int level = 0;  // in a limit break: the highest one
        int low = 0, high = 0;
        float from = 0, value = 0;
        bool isRisen = false;
        bool hasGained = false;  // points of limit breaks
    };
    static Gauge EnhancementGauge(const UserFootballer& base, float gained);
    static Gauge LimitBreakGauge(const UserFootballer& base, int gained);
    static int LevelCap(const UserFootballer& footballer);

    // Whom a list offers.
    struct Situation {
        Footballer base;          // may be null
        std::set<int> materials;  // chosen already
        std::set<int> inTeams;
    };
    static Footballers ExtractionList(ListNodeType kind, const List<UserFootballer>& owned,
                                      const Situation& situation);
};

}  // namespace game
