/*
 * Distributes a mixed list of rewards over a fixed set of item and footballer icons, then scales
 * the row by the number of cells in use. Show makes one FillIn pass for each type, and both passes
 * append to the same list of cells.
 */
#include "game/competitions/challenge/RewardRow.h"

#include "engine/core/Register.h"

namespace game {
namespace {

// Shows the rewards of one type (items or footballers). If there are more rewards than icons, the surplus
// rewards are left out.
template <class Icon, class Fill>
void FillIn(RewardRow::Cells& usedCells, const std::vector<engine::Ptr<Icon>>& icons,
            const List<RewardMasterData>& rewards, LoginBonus::BonusType type, Fill fill) {
    std::size_t usedCount = 0;
    for (const auto& reward : rewards) {
        // Rewards of the other type are skipped without using up an icon.
        if (reward->obj_type != static_cast<int>(type) || usedCount == icons.size()) continue;
        const auto& icon = icons[usedCount];
        ++usedCount;

        // The parent is switched, not the icon, so each icon needs a parent of its own. A shared
        // one would be hidden again by the last loop.
        const auto& cell = icon->Object()->Parent();
        cell->SetActive(true);
        usedCells.push_back(cell);
        fill(*icon, *reward);
    }
    // Also clears what an earlier call with more rewards left visible.
    for (std::size_t i = usedCount; i < icons.size(); ++i) icons[i]->Object()->Parent()->SetActive(false);
}

}  // namespace

RewardRow::Cells RewardRow::Show(const List<RewardMasterData>& rewards) {
    auto showItem = [](ItemIcon& icon, const RewardMasterData& reward) {
        constexpr bool isNew = false;
        icon.SetupWithMasterData(ItemIcon::ViewType::LoginBonus, reward.obj_id, reward.obj_num, isNew);
    };
    auto showFootballer = [](FootballerIcon& icon, const RewardMasterData& reward) {
        icon.SetupWithMasterData(FootballerIcon::ViewType::LoginBonus, reward.obj_id,
                                 FootballerSortType::Non);
    };

    Cells usedCells;
    FillIn(usedCells, ItemIconArray, rewards, LoginBonus::BonusType::Item, showItem);
    FillIn(usedCells, FootballerIcons, rewards, LoginBonus::BonusType::Footballer, showFootballer);

    // Counts filled cells, not rewards: with a limit of 5, seven rewards that fill five cells
    // still get Scales.x.
    const bool isFullSize = std::ssize(usedCells) <= MaxFullSizeCount;
    transform().SetLocalScale(glm::vec3(isFullSize ? Scales.x : Scales.y));
    return usedCells;
}

REGISTER_COMPONENT(RewardRow)

}  // namespace game
