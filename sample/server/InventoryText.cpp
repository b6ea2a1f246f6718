/*
 * Writes a club's state into one string stream in a fixed order: single values, item counts,
 * footballers, then squads. InventoryText() writes the values and items itself and passes the
 * stream to a helper for each footballer and squad. The helpers start their entry with a space,
 * which separates it from the text before it.
 */
#include "sample/server/InventoryText.h"

#include <map>
#include <sstream>

namespace sample {
namespace {

void WriteFootballer(std::ostream& text, const game::UserFootballer& footballer) {
    text << " " << footballer.id << "=" << footballer.footballer_id << "/level" << footballer.level << "/exp"
         << footballer.exp << "/breaks" << footballer.limit_break_num.value_or(0) << "/points"
         << footballer.bonus_point.value_or(0) << "/wears" << footballer.equipment_id;
    if (footballer.lock_flag == game::UserFootballer::LockFlag::On) text << "/locked";
    text << "/abilities";
    // Field and goalkeeper abilities form one list with no mark between them, so the order of the
    // two loops is part of the format.
    for (int ability : footballer.GetFieldPlayerParameters()) text << "," << ability;
    for (int ability : footballer.GetGKPlayerParameters()) text << "," << ability;
}

void WriteSquad(std::ostream& text, const game::UserTeam& squad) {
    text << " squad" << squad.id << "=" << squad.team_name << "/formation" << squad.formation_id.value_or(0)
         << "/tactics" << squad.tactic_id.value_or(0) << "/captain"
         << squad.user_footballer_captain_id.value_or(0);
    if (squad.current_flag) text << "/current";
    text << "/members";
    for (int slot = 0; slot < game::TeamMembers::SlotCount; ++slot)
        text << "," << squad.FootballerId(slot) << "at" << squad.Cell(slot);
}

}  // namespace

std::string InventoryText(const game::UserData& club, const game::UserPoint& point,
                          const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers,
                          const game::List<game::UserTeam>& squads) {
    std::ostringstream text;
    text << "level=" << club.level << " exp=" << club.exp << " places=" << club.max_footballer_count
         << " emblem=" << club.equip_emblem_id << " kit=" << club.equip_uniform_id;
    // Only the sum of paid and free coins is written: 30 + 70 gives the same text as 100 + 0.
    text << " coins=" << point.cash_point_paid + point.cash_point_free << " cash=" << point.game_point;

    std::map<int, int> itemCounts;  // sorted by item id, so that inventories can be compared
    for (const auto& item : items) itemCounts[item->item_id] += item->num;
    // Items with a count of 0 are left out, so they look the same as items that the club has no
    // entry for.
    for (auto [item, count] : itemCounts)
        if (count > 0) text << " item" << item << "=" << count;

    std::map<int, const game::UserFootballer*> sortedFootballers;
    for (const auto& footballer : footballers) sortedFootballers[footballer->id] = footballer.get();
    for (auto [id, footballer] : sortedFootballers) WriteFootballer(text, *footballer);

    // Squads aren't sorted, so the same squads in another order give a different text.
    for (const auto& squad : squads) WriteSquad(text, *squad);
    return text.str();
}

}  // namespace sample
