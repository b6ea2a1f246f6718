#pragma once
#include <vector>

#include "game/net/PlayerRecords.h"

namespace game {

// The rewards that the login bonus dialog displays: up to five days of a login bonus campaign, including
// today.
struct LoginBonusRow {
    static constexpr int LoginBonusFrameNum = 5;  // maximum number of displayed days

    enum class RecieveStateType { Upcoming, Current, Received };
    using Reward = std::shared_ptr<LoginBonusItems>;  // null if there is no reward on that day

    struct Day {
        Reward reward;
        RecieveStateType state = RecieveStateType::Upcoming;
    };

    std::vector<Day> days;
    Reward todaysReward;
    Reward nextReward;  // tomorrow's reward, if today is the last of the displayed days; otherwise null

    static LoginBonusRow Of(const LoginBonusData& bonus);
};

// Returns the bonus with the lowest type and, among those, the highest priority. `bonuses` must not be empty.
const LoginBonusData& MostImportantBonus(const List<LoginBonusData>& bonuses);

}  // namespace game
