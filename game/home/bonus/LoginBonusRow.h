#pragma once
#include <vector>

#include "game/net/PlayerRecords.h"

namespace game {

// The part of a login bonus that its dialog shows: the row of five days in which the player is, and what
// comes after it.
struct LoginBonusRow {
    static constexpr int LoginBonusFrameNum = 5;

    enum class RecieveStateType { Still, Current, Already };
    using Reward = std::shared_ptr<LoginBonusItems>;  // null: that day brings nothing

    struct Day {
        Reward reward;
        RecieveStateType state = RecieveStateType::Still;
    };

    std::vector<Day> days;
    Reward today;
    Reward next;  // only on the row's last day; after the last of all, the first comes again

    static LoginBonusRow Of(const LoginBonusData& bonus);
};

}  // namespace game
