#pragma once
#include <set>
#include <vector>

#include "game/net/club/UserFootballer.h"
#include "game/ui/lists/ListSetBase.h"

namespace game {

// Predicts the results of a training, and determines which footballers can be selected for it. Uses the rules
// of the game server, but without its random bonuses.
//
// There are two kinds of training. An enhancement converts materials to experience. A limit break converts
// cards of the same person to points (stars), which raise the level cap.
struct TrainingRules {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Footballers = std::vector<Footballer>;
    using ListNodeType = ListSetBase::ListNodeType;

    static constexpr std::size_t MaterialListMaxCount = 10;

    static float GetAcquisitionEXPValue(const UserFootballer& base, const Footballers& materials);
    static int GetAcquisitionPtsValue(const Footballers& materials);
    static int GetPrice(const UserFootballer& base, bool isEnhancement);      // per material
    static int GetRemaining(const UserFootballer& base, bool isEnhancement);  // to next level or limit break

    // A gauge that fills from `from` to `value`, within the range from `low` to `high`. At the maximum, `low`
    // equals `high`.
    struct Gauge {
        int level = 0;  // for a limit break, this is the level cap
        int low = 0, high = 0;
        float from = 0, value = 0;
        bool isRisen = false;
        bool hasGained = false;  // limit break points were added
    };
    static Gauge EnhancementGauge(const UserFootballer& base, float gained);
    static Gauge LimitBreakGauge(const UserFootballer& base, int gained);
    static int LevelCap(const UserFootballer& footballer);

    // Parameters that determine which footballers ExtractionList returns, in addition to the type of the
    // list.
    struct Situation {
        Footballer base;          // may be null
        std::set<int> materials;  // already selected
        std::set<int> inTeams;
    };
    static Footballers ExtractionList(ListNodeType kind, const List<UserFootballer>& owned,
                                      const Situation& situation);
};

}  // namespace game
