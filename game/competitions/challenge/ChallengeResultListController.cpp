#include "game/competitions/challenge/ChallengeResultListController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/match/hud/MatchFootballerView.h"

namespace game {
namespace {

ExpGrowth GrowthOf(const UserFootballer& footballer) {
    const auto card = FootballerDatabase::Get(footballer.footballer_id);
    const int group = FootballerDatabaseExtension::GetLevelGroupID(card);
    return {.Level = footballer.level,
            .Exp = footballer.exp,
            .MaxLevel = FootballerRarityDatabase::GetCurrentLimitBreakLevel(
                card.RarityId, footballer.limit_break_num.value_or(0)),
            .RequiredExp = [group](int level) { return FootballerLevelDatabase::GetLevelExp(group, level); }};
}

}  // namespace

void ChallengeResultListItem::Initialize(const UserFootballer& footballer, bool isOdd) {
    NameText->SetText(
        FootballerDatabaseExtension::GetShootName(FootballerDatabase::Get(footballer.footballer_id)));
    MatchFootballerView::SetPosition(PositionText, footballer.GetBasePosition());
    Ground->SetActive(isOdd);
    ExpView->Initialze(GrowthOf(footballer));
}

List<UserFootballer> ChallengeResultListController::Played(const List<UserFootballer>& before,
                                                           const FootballerResults& players) {
    List<UserFootballer> starters = Empty;
    List<UserFootballer> substitutes = Empty;
    for (const auto& player : players) {
        if (player->is_participated < 1) continue;
        const auto owned = std::ranges::find(before, player->user_footballer->id, &UserFootballer::id);
        if (owned == before.end()) continue;
        const bool isSubstitute = player->changed_from_user_footballer_id != 0;
        auto& group = isSubstitute ? substitutes : starters;
        group.push_back(*owned);
    }

    for (auto* group : {&starters, &substitutes})
        std::ranges::stable_sort(*group, std::greater(), &UserFootballer::GetBasePosition);

    List<UserFootballer> played = starters;
    played.insert(played.end(), substitutes.begin(), substitutes.end());
    return played;
}

void ChallengeResultListController::SetUp(const List<UserFootballer>& before,
                                          const FootballerResults& players, int addExp) {
    AddExp = addExp;
    const auto played = Played(before, players);
    Rows->Show("UI/Challenge/Prefabs/ExpRow", played.size(), [&](int index, RowListSet::ObjectPtr row) {
        auto item = row->Get<ChallengeResultListItem>();
        item->Initialize(*played[static_cast<std::size_t>(index)], index % 2 != 0);
        views.push_back(item->Exp());
    });
}

engine::Routine ChallengeResultListController::StartLevelUpAnimation() {
    auto reachesNewLevel = [this](const auto& view) {
        const ExpGrowth& growth = view->Growth();
        return !growth.IsMax() && growth.Exp + AddExp >= growth.RequiredExp(growth.Level + 1);
    };
    const auto others = std::stable_partition(views.begin(), views.end(), reachesNewLevel);

    for (auto view = views.begin(); view != others; ++view) {
        const int levelUpCount = (*view)->Growth().LevelUpCount(AddExp);
        co_await (*view)->StartAddExp(AddExp, levelUpCount);
    }

    std::vector<engine::RoutineHandle> animations;
    for (auto view = others; view != views.end(); ++view)
        animations.push_back((*view)->StartRoutine((*view)->StartAddExp(AddExp, 0)));
    for (const auto& animation : animations) co_await engine::WhenEnded(animation);
}

REGISTER_COMPONENT(ChallengeResultListItem)
REGISTER_COMPONENT(ChallengeResultListController)

}  // namespace game
