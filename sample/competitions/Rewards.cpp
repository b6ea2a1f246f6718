/*
 * Turns a compile-time table of challenge rewards into the list of records that Rewards::All hands
 * out. Each table row becomes one record, in table order, and rows that share a reward id stay
 * separate. The list is built once and shared by all callers.
 */
#include "sample/competitions/Rewards.h"

namespace sample {
namespace {

using namespace game;

// The table stores the bonus types as plain integers, hence the casts.
constexpr int item = static_cast<int>(LoginBonus::BonusType::Item);
constexpr int footballer = static_cast<int>(LoginBonus::BonusType::Footballer);
constexpr int coins = 1, cash = 2, drink = 3001, goldenDrink = 3003, ticket = 4, goldenTicket = 4002,
              nightTicket = 4003, nightBoots = 7021, gripGloves = 7121;

// clang-format off
constexpr struct { int rewardId, type, id, count; } rewardRows[] = {
    {1, item, cash, 500},  // the client's fallback for matches whose reward it can't determine
    // Rewards of challenge stages. The reward id is stage * 10 + difficulty (1 normal, 2 hard) or, for
    // special stages, stage * 10 + match number.
    {11, item, coins, 10},     {11, item, ticket, 1},
    {12, item, coins, 20},     {12, item, drink, 5},
    {21, item, coins, 15},     {21, item, cash, 3000},
    {22, item, coins, 25},     {22, item, ticket, 1},
    {31, item, coins, 20},     {31, footballer, 10381, 1},
    {32, item, coins, 30},     {32, item, goldenDrink, 3},
    {41, item, coins, 30},     {41, item, ticket, 1},
    {42, item, coins, 50},     {42, item, nightBoots, 1},
    {51, item, coins, 40},     {51, footballer, 10451, 1},
    {52, item, coins, 60},     {52, item, gripGloves, 1},
    {61, item, coins, 50},     {61, item, goldenTicket, 1},
    {62, item, coins, 100},    {62, footballer, 10541, 1},
    {100011, item, nightTicket, 1}, {100011, item, cash, 5000},
    {100012, item, nightTicket, 2}, {100012, item, coins, 30},
    {100013, item, nightTicket, 3}, {100013, footballer, 10651, 1},
    {100021, item, ticket, 1},      {100021, item, cash, 5000},
    {100022, item, ticket, 2},      {100022, item, coins, 30},
    {100023, item, goldenTicket, 1}, {100023, item, coins, 50},
};
// clang-format on

}  // namespace

const List<RewardMasterData>& Rewards::All() {
    // Built during the first call, which C++ guarantees to happen only once even if several
    // threads call at the same time. The returned reference stays valid until the program's static
    // objects are destroyed.
    static const List<RewardMasterData> all = [] {
        List<RewardMasterData> rewards;
        // The names bind by position, and all four fields are int, so reordering the struct's
        // fields without this line would swap values without a compile error. The row {12, item,
        // drink, 5} gives reward_id 12, obj_id 3001 and obj_num 5.
        for (auto [rewardId, type, id, count] : rewardRows) {
            auto reward = std::make_shared<RewardMasterData>();
            reward->reward_id = rewardId;
            reward->obj_type = type;
            reward->obj_id = id;
            reward->obj_num = count;
            rewards.push_back(std::move(reward));
        }
        return rewards;
    }();
    return all;
}

}  // namespace sample
