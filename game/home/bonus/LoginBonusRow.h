#pragma once
#include <vector>

#include "game/net/PlayerRecords.h"

namespace game {

// The part of a login bonus campaign that the dialog displays: the row of five days that includes today, and
// the first reward after that row.
struct LoginBonusRow {
    static constexpr int LoginBonusFrameNum = 5;

    enum class RecieveStateType { Still, Current, Already };
    using Reward = std::shared_ptr<LoginBonusItems>;  // null if there is no reward on that day

    struct Day {
        Reward reward;
        RecieveStateType state = RecieveStateType::Still;
    };

    std::vector<Day> days;
    Reward today;
    // The reward after this row. Set only on the last day of the row. After the last reward of the campaign,
    // the first one follows again.
    Reward next;

    static LoginBonusRow Of(const LoginBonusData& bonus);
};

}  // namespace game
