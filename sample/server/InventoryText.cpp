#include "sample/server/InventoryText.h"

#include <map>
#include <sstream>

namespace sample {

std::string InventoryText(const game::UserPoint& point, const game::List<game::UserItem>& items,
                          const game::List<game::UserFootballer>& footballers) {
    std::map<int, int> counts;
    for (const auto& item : items) counts[item->item_id] += item->num;
    std::ostringstream text;
    text << "coins=" << point.cash_point_paid + point.cash_point_free << " cash=" << point.game_point;
    for (auto [item, count] : counts)
        if (count > 0) text << " item" << item << "=" << count;
    std::map<int, const game::UserFootballer*> sorted;
    for (const auto& footballer : footballers) sorted[footballer->id] = footballer.get();
    for (auto [id, footballer] : sorted)
        text << " " << id << "=" << footballer->footballer_id << "/level" << footballer->level << "/exp"
             << footballer->exp << "/breaks" << footballer->limit_break_num.value_or(0) << "/points"
             << footballer->bonus_point.value_or(0) << "/wears" << footballer->equipment_id;
    return text.str();
}

}  // namespace sample
