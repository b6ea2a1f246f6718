#include "game/competitions/challenge/RewardRow.h"

#include "engine/core/Register.h"

namespace game {
namespace {

// Shows the rewards of one type (items or footballers). If there are more rewards than icons, the surplus
// rewards are left out.
template <class Icon, class Fill>
void FillIn(RewardRow::Cells& usedCells, const std::vector<engine::Ptr<Icon>>& icons,
            const List<RewardMasterData>& rewards, LoginBonus::BonusType type, Fill fill) {
    auto icon = icons.begin();
    for (const auto& reward : rewards) {
        if (reward->obj_type != static_cast<int>(type) || icon == icons.end()) continue;
        usedCells.push_back((*icon)->Object()->Parent());
        usedCells.back()->SetActive(true);
        fill(**icon++, *reward);
    }
    for (; icon != icons.end(); ++icon) (*icon)->Object()->Parent()->SetActive(false);
}

}  // namespace

RewardRow::Cells RewardRow::Show(const List<RewardMasterData>& rewards) {
    Cells usedCells;
    FillIn(usedCells, ItemIconArray, rewards, LoginBonus::BonusType::Item,
           [view = HidesNames ? ItemIcon::ViewType::LoginBonus : ItemIcon::ViewType::Items](
               ItemIcon& icon, const auto& reward) {
               icon.SetupWithMasterData(view, reward.obj_id, reward.obj_num, false);
           });
    FillIn(usedCells, FootballerIcons, rewards, LoginBonus::BonusType::Footballer,
           [](FootballerIcon& icon, const auto& reward) {
               icon.SetupWithMasterData(FootballerIcon::ViewType::LoginBonus, reward.obj_id,
                                        FootballerSortType::Non);
           });
    transform().SetLocalScale(glm::vec3(std::ssize(usedCells) > MaxFullSizeCount ? Scales.y : Scales.x));
    return usedCells;
}

REGISTER_COMPONENT(RewardRow)

}  // namespace game
