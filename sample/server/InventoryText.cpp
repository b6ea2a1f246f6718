#include "sample/server/InventoryText.h"

#include <map>
#include <sstream>

namespace sample {

std::string InventoryText(const game::UserData& club, const game::UserPoint& point,
                          const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers) {
    std::ostringstream text;
    text << "level=" << club.level << " exp=" << club.exp << " places=" << club.max_footballer_count
         << " emblem=" << club.equip_emblem_id << " kit=" << club.equip_uniform_id;
    text << " coins=" << point.cash_point_paid + point.cash_point_free << " cash=" << point.game_point;

    std::map<int, int> itemCounts;  // sorted by item id, so that inventories can be compared
    for (const auto& item : items) itemCounts[item->item_id] += item->num;
    for (auto [item, count] : itemCounts)
        if (count > 0) text << " item" << item << "=" << count;

    std::map<int, const game::UserFootballer*> sortedFootballers;
    for (const auto& footballer : footballers) sortedFootballers[footballer->id] = footballer.get();
    for (auto [id, footballer] : sortedFootballers)
        text << " " << id << "=" << footballer->footballer_id << "/level" << footballer->level << "/exp"
             << footballer->exp << "/breaks" << footballer->limit_break_num.value_or(0) << "/points"
             << footballer->bonus_point.value_or(0) << "/wears" << footballer->equipment_id;
    return text.str();
}

}  // namespace sample
