#include "game/home/bonus/LoginBonusRow.h"

#include <algorithm>

namespace game {

LoginBonusRow LoginBonusRow::Of(const LoginBonusData& bonus) {
    const int count = static_cast<int>(bonus.login_bonus_items.size());
    const int today = bonus.received_seq - 1;
    const int start = std::max(0, today) / LoginBonusFrameNum * LoginBonusFrameNum;
    const int end = std::min(start + LoginBonusFrameNum, count);
    auto rewardOf = [&](int day) -> Reward {
        const auto& rewards = bonus.login_bonus_items[static_cast<std::size_t>(day)];
        return rewards.empty() ? nullptr : rewards.front();
    };

    LoginBonusRow row;
    for (int day = start; day < end; ++day) {
        using enum RecieveStateType;
        row.days.push_back({rewardOf(day), day < today ? Received : day > today ? Upcoming : Current});
        if (day == today) row.today = rewardOf(day);
    }
    // After its last day, the campaign starts again with the first reward.
    if (count > 0 && today == end - 1) row.next = rewardOf(end < count ? end : 0);
    return row;
}

}  // namespace game
