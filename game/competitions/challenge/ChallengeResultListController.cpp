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
    List<UserFootballer> played = Empty;
    for (bool isSubstitute : {false, true}) {
        const auto group = played.size();
        for (const auto& player : players) {
            if (player->is_participated < 1 || (player->changed_from_user_footballer_id != 0) != isSubstitute)
                continue;
            auto owned = std::ranges::find_if(
                before, [&](const auto& each) { return each->id == player->user_footballer->id; });
            if (owned != before.end()) played.push_back(*owned);
        }
        std::stable_sort(
            played.begin() + static_cast<std::ptrdiff_t>(group), played.end(),
            [](const auto& a, const auto& b) { return a->GetBasePosition() > b->GetBasePosition(); });
    }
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
    auto isGrowing = [this](const auto& view) {
        const ExpGrowth& growth = view->Growth();
        return !growth.IsMax() && growth.Exp + AddExp >= growth.RequiredExp(growth.Level + 1);
    };
    const auto others = std::stable_partition(views.begin(), views.end(), isGrowing);
    for (auto view = views.begin(); view != others; ++view)
        co_await (*view)->StartAddExp(AddExp, (*view)->Growth().LevelUpCount(AddExp));
    std::vector<engine::RoutineHandle> animations;
    for (auto view = others; view != views.end(); ++view)
        animations.push_back((*view)->StartRoutine((*view)->StartAddExp(AddExp, 0)));
    for (const auto& each : animations) co_await engine::WhenEnded(each);
}

REGISTER_COMPONENT(ChallengeResultListItem)
REGISTER_COMPONENT(ChallengeResultListController)

}  // namespace game
