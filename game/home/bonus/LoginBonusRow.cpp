/*
 * Selects what the login bonus dialog displays. LoginBonusRow::Of divides the campaign into rows
 * of LoginBonusFrameNum days and returns the row that contains today, while MostImportantBonus
 * picks one campaign out of several.
 */
#include "game/home/bonus/LoginBonusRow.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

LoginBonusRow::RecieveStateType DayState(int day, int today) {
    using enum LoginBonusRow::RecieveStateType;
    if (day == today) return Current;
    return day < today ? Received : Upcoming;
}

}  // namespace

LoginBonusRow LoginBonusRow::Of(const LoginBonusData& bonus) {
    // Days are counted from 0.
    const int dayCount = static_cast<int>(bonus.login_bonus_items.size());
    const int today = bonus.received_seq - 1;
    // Integer division finds the start of the row: if received_seq is 7, today is 6 and firstDay
    // is 5. If it is 0, today is -1, max keeps firstDay at 0 and all days are Upcoming.
    const int firstDay = std::max(0, today) / LoginBonusFrameNum * LoginBonusFrameNum;
    const int endDay = std::min(firstDay + LoginBonusFrameNum, dayCount);
    auto rewardOf = [&](int day) -> Reward {
        const auto& rewards = bonus.login_bonus_items[static_cast<std::size_t>(day)];
        return rewards.empty() ? nullptr : rewards.front();
    };

    LoginBonusRow row;
    for (int day = firstDay; day < endDay; ++day) {
        row.days.push_back({.reward = rewardOf(day), .state = DayState(day, today)});
        if (day == today) row.todaysReward = rewardOf(day);
    }

    // The check of today is needed because a received_seq of 0 is also divisible by 5.
    const bool isRowComplete = today >= 0 && bonus.received_seq % LoginBonusFrameNum == 0;
    const bool isLastDay = bonus.received_seq == dayCount;
    if (dayCount > 0 && (isRowComplete || isLastDay)) {
        // After its last day, the campaign starts again with the first reward.
        const int nextRow = firstDay + LoginBonusFrameNum;
        // In a seven-day campaign, received_seq 5 leads to day 5, but 7 gives nextRow 10, which is
        // past the end, and so day 0.
        row.nextReward = rewardOf(nextRow < dayCount ? nextRow : 0);
    }
    return row;
}

const LoginBonusData& MostImportantBonus(const List<LoginBonusData>& bonuses) {
    const auto found = std::ranges::min_element(bonuses, {}, [](const auto& bonus) {
        // Negating the priority makes the highest one the minimum: of 3 and 8, 8 wins because -8
        // is less than -3.
        return std::pair(bonus->login_bonus->login_bonus_type, -bonus->login_bonus->priority);
    });
    return **found;
}

}  // namespace game
