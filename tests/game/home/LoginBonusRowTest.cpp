#include "game/home/bonus/LoginBonusRow.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Creates a login bonus campaign in which the amount of each reward is the number of its day. The fourth day
// has no reward.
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

// Describes the row as text, such as "-9 !10 today 10 next 11". Each number is the amount of a reward: first
// those of the displayed days ("-" past, "!" today, "." future), then those in the fields `today` and `next`.
std::string Describe(const LoginBonusData& bonus) {
    const LoginBonusRow row = LoginBonusRow::Of(bonus);
    std::string text;
    for (const auto& day : row.days)
        text += ".!-"[static_cast<int>(day.state)] +
                std::to_string(day.reward ? day.reward->bonus_count : 0) + " ";
    if (row.todaysReward) text += "today " + std::to_string(row.todaysReward->bonus_count);
    if (row.nextReward) text += " next " + std::to_string(row.nextReward->bonus_count);
    return text;
}

}  // namespace

TEST(LoginBonusRow, ContainsTheFiveDaysAroundToday) {
    EXPECT_EQ(Describe(Bonus(14, 1)), "!1 .2 .3 .0 .5 today 1");
    EXPECT_EQ(Describe(Bonus(14, 7)), "-6 !7 .8 .9 .10 today 7");
    EXPECT_EQ(Describe(Bonus(14, 10)), "-6 -7 -8 -9 !10 today 10 next 11");
    EXPECT_EQ(Describe(Bonus(12, 12)), "-11 !12 today 12 next 1");
    EXPECT_EQ(Describe(Bonus(10, 10)), "-6 -7 -8 -9 !10 today 10 next 1") << "there is no eleventh day";
    EXPECT_EQ(Describe(Bonus(14, 4)), "-1 -2 -3 !0 .5 ") << "a day without a reward";
    EXPECT_EQ(Describe(Bonus(3, 9)), "") << "beyond the last day";
    EXPECT_EQ(Describe(Bonus(3, 10)), " next 1") << "beyond the last day, at the end of a row";
}

TEST(LoginBonusRow, BelongsToTheMostImportantBonus) {
    List<LoginBonusData> bonuses = Empty;
    using enum LoginBonus::BonusType;
    for (auto [type, priority] : {std::pair(Footballer, 9), {Item, 1}, {Item, 2}, {Item, 1}}) {
        auto bonus = std::make_shared<LoginBonusData>();
        bonus->login_bonus = std::make_shared<LoginBonus>();
        bonus->login_bonus->login_bonus_type = type;
        bonus->login_bonus->priority = priority;
        bonuses.push_back(bonus);
    }
    EXPECT_EQ(&MostImportantBonus(bonuses), bonuses[2].get());
}
