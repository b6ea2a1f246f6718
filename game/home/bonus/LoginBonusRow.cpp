#include "game/home/bonus/LoginBonusRow.h"

#include <algorithm>

namespace game {
namespace {

LoginBonusRow::RecieveStateType DayState(int day, int today) {
    using enum LoginBonusRow::RecieveStateType;
    if (day == today) return Current;
    return day < today ? Received : Upcoming;
}

}  // namespace

LoginBonusRow LoginBonusRow::Of(const LoginBonusData& bonus) {
    const int dayCount = static_cast<int>(bonus.login_bonus_items.size());
    const int today = bonus.received_seq - 1;
    const int start = std::max(0, today) / LoginBonusFrameNum * LoginBonusFrameNum;
    const int end = std::min(start + LoginBonusFrameNum, dayCount);
    auto rewardOf = [&](int day) -> Reward {
        const auto& rewards = bonus.login_bonus_items[static_cast<std::size_t>(day)];
        return rewards.empty() ? nullptr : rewards.front();
    };

    LoginBonusRow row;
    for (int day = start; day < end; ++day) {
        row.days.push_back({.reward = rewardOf(day), .state = DayState(day, today)});
        if (day == today) row.today = rewardOf(day);
    }

    const bool isLastDisplayedDay = dayCount > 0 && today == end - 1;
    if (isLastDisplayedDay) {
        // After its last day, the campaign starts again with the first reward.
        const int tomorrow = end < dayCount ? end : 0;
        row.next = rewardOf(tomorrow);
    }
    return row;
}

}  // namespace game
