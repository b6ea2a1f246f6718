/*
 * Hides the badge for counts of zero or less and caps the number, so 1500 appears as 999.
 */
#include "game/ui/widgets/CountBadge.h"

#include <algorithm>

#include "engine/core/Register.h"

namespace game {

void CountBadge::Show(int count) {
    Object()->SetActive(count > 0);
    Number->SetText(std::to_string(std::min(count, MaxBadgeNum)));
}

REGISTER_COMPONENT(CountBadge)

}  // namespace game
