#pragma once
#include <vector>

#include "game/net/PlayerRecords.h"

namespace game {

// The part of a login bonus campaign that the login bonus dialog displays: the row of five days that includes
// today and, on the last of these days, the reward of the next day.
struct LoginBonusRow {
    static constexpr int LoginBonusFrameNum = 5;

    enum class RecieveStateType { Upcoming, Current, Received };
    using Reward = std::shared_ptr<LoginBonusItems>;  // null if there is no reward on that day

    struct Day {
        Reward reward;
        RecieveStateType state = RecieveStateType::Upcoming;
    };

    std::vector<Day> days;
    Reward today;
    // Tomorrow's reward if today is the last day of the row, otherwise null. After its last day, the campaign
    // starts again with the first reward.
    Reward next;

    static LoginBonusRow Of(const LoginBonusData& bonus);
};

}  // namespace game
