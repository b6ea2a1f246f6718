#pragma once
#include <set>
#include <vector>

#include "game/net/club/UserFootballer.h"
#include "game/ui/lists/ListSetBase.h"

namespace game {

// Predicts the result of a training session, and determines which footballers can take part in it. Uses the
// same rules as the game server, but without the random bonuses.
//
// There are two kinds of training. Both consume other footballers, called materials. An enhancement gives the
// trained footballer experience. A limit break raises his level cap, but only accepts cards of the same
// person as materials.
struct TrainingRules {
    using Footballer = std::shared_ptr<UserFootballer>;
    using Footballers = std::vector<Footballer>;
    using ListNodeType = ListSetBase::ListNodeType;

    static constexpr std::size_t MaterialListMaxCount = 10;

    // Return the experience or the limit break points that a training with these materials gives.
    static float GetAcquisitionEXPValue(const UserFootballer& base, const Footballers& materials);
    static int GetAcquisitionPtsValue(const Footballers& materials);
    // Returns the price of the training in cash, per consumed footballer.
    static int GetPrice(const UserFootballer& base, bool isEnhancement);
    // Returns the number of points that the footballer still needs for the next level (if `isEnhancement` is
    // true) or for the next limit break.
    static int GetRemaining(const UserFootballer& base, bool isEnhancement);

    // The state of a gauge for experience or limit break points after a training session.
    struct Gauge {
        int level = 0;  // the footballer's level or, for a limit break, his level cap
        // The gauge is empty at `low` points and full at `high` points. If no level-up or limit break was
        // possible before the training, `high` equals `low`.
        int low = 0, high = 0;
        float gainStart = 0, value = 0;  // the gauge highlights the points gained, between these values
        bool hasLevelIncreased = false;
        bool hasGained = false;  // true if limit break points were added
        int levelCap = 0;        // for an enhancement: the highest level that is possible
    };
    static Gauge EnhancementGauge(const UserFootballer& base, float gained);
    static Gauge LimitBreakGauge(const UserFootballer& base, int gained);
    static int LevelCap(const UserFootballer& footballer);

    // The footballers that the player has selected on the training screen.
    struct Selection {
        Footballer base;             // the footballer to train, or null
        std::set<int> materials;     // IDs of the footballers that the training will consume
        std::set<int> squadMembers;  // IDs of squad members, who can't be used as materials
    };
    // Returns which of the player's footballers (`owned`) can be selected in a list of type `listType`.
    static Footballers ExtractionList(ListNodeType listType, const List<UserFootballer>& owned,
                                      const Selection& selection);
};

}  // namespace game
