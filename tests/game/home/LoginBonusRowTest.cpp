#include "game/home/bonus/LoginBonusRow.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Creates a login bonus whose rewards are the numbers of the days. The fourth day has none.
LoginBonusData Bonus(int days, int received) {
    LoginBonusData bonus;
    for (int day = 1; day <= days; ++day) {
        List<LoginBonusItems> rewards = Empty;
        auto reward = std::make_shared<LoginBonusItems>();
        reward->bonus_count = day;
        if (day != 4) rewards.push_back(reward);
        bonus.login_bonus_items.push_back(rewards);
    }
    bonus.received_seq = received;
    return bonus;
}

// Returns the row as text: for each day its state ("-" received, "!" today, "." later) and reward, followed
// by the rewards that are named for today and the next day.
std::string Shown(const LoginBonusData& bonus) {
    const LoginBonusRow row = LoginBonusRow::Of(bonus);
    std::string text;
    for (const auto& day : row.days)
        text += ".!-"[static_cast<int>(day.state)] +
                std::to_string(day.reward ? day.reward->bonus_count : 0) + " ";
    if (row.today) text += "today " + std::to_string(row.today->bonus_count);
    if (row.next) text += " next " + std::to_string(row.next->bonus_count);
    return text;
}

}  // namespace

TEST(LoginBonusRow, ShowsTheFiveDaysAroundToday) {
    EXPECT_EQ(Shown(Bonus(14, 1)), "!1 .2 .3 .0 .5 today 1");
    EXPECT_EQ(Shown(Bonus(14, 7)), "-6 !7 .8 .9 .10 today 7");
    EXPECT_EQ(Shown(Bonus(14, 10)), "-6 -7 -8 -9 !10 today 10 next 11");
    EXPECT_EQ(Shown(Bonus(12, 12)), "-11 !12 today 12 next 1");
    EXPECT_EQ(Shown(Bonus(10, 10)), "-6 -7 -8 -9 !10 today 10 next 1") << "there is no eleventh day";
    EXPECT_EQ(Shown(Bonus(14, 4)), "-1 -2 -3 !0 .5 ") << "a day without a reward";
    EXPECT_EQ(Shown(Bonus(3, 9)), "") << "beyond the last day";
}
