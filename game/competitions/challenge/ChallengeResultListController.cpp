/*
 * Builds the rows for the footballers who took part in a match and plays their experience gains.
 * SetUp selects and sorts the participants, fills their rows from the state before the match and
 * collects the experience views of the rows. StartLevelUpAnimation works on these views and the
 * stored gain, so SetUp has to come first.
 */
#include "game/competitions/challenge/ChallengeResultListController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerLevelDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

ExpGrowth GrowthOf(const UserFootballer& footballer) {
    const auto card = FootballerDatabase::Get(footballer.footballer_id);
    const int levelGroup = FootballerDatabaseExtension::GetLevelGroupID(card);
    // RequiredExp is called after this function has returned, so it captures the level group by
    // value. A footballer without a limit break number is treated as having 0.
    return {.Level = footballer.level,
            .Exp = footballer.exp,
            .MaxLevel = FootballerRarityDatabase::GetCurrentLimitBreakLevel(
                card.RarityId, footballer.limit_break_num.value_or(0)),
            .RequiredExp = [levelGroup](int level) {
                return FootballerLevelDatabase::GetLevelExp(levelGroup, level);
            }};
}

}  // namespace

void ChallengeResultListItem::Initialize(const UserFootballer& footballer, bool isOdd) {
    NameText->SetText(
        FootballerDatabaseExtension::GetShootName(FootballerDatabase::Get(footballer.footballer_id)));
    MatchFootballerView::ShowPosition(PositionText, footballer.GetBasePosition());
    Ground->SetActive(isOdd);
    ExpView->Initialze(GrowthOf(footballer));
}

List<UserFootballer> ChallengeResultListController::FindParticipants(
    const List<UserFootballer>& footballersBefore, const FootballerResults& players) {
    List<UserFootballer> starters = Empty;
    List<UserFootballer> substitutes = Empty;
    for (const auto& player : players) {
        if (player->is_participated < 1) continue;
        const auto owned =
            std::ranges::find(footballersBefore, player->user_footballer->id, &UserFootballer::id);
        // The rows show the state before the match, so a participant missing from that list is
        // left out.
        if (owned == footballersBefore.end()) continue;
        // A nonzero id marks a player who came on for another. A starter who was replaced
        // therefore stays among the starters.
        const bool isSubstitute = player->changed_from_user_footballer_id != 0;
        auto& group = isSubstitute ? substitutes : starters;
        group.push_back(*owned);
    }

    // Sorts by descending position value. The sort is stable, so footballers with equal positions
    // keep the order of the match result.
    for (auto* group : {&starters, &substitutes})
        std::ranges::stable_sort(*group, std::greater(), &UserFootballer::GetBasePosition);

    List<UserFootballer> participants = starters;
    participants.insert(participants.end(), substitutes.begin(), substitutes.end());
    return participants;
}

void ChallengeResultListController::SetUp(const List<UserFootballer>& footballersBefore,
                                          const FootballerResults& players, int addExp) {
    AddExp = addExp;
    const auto participants = FindParticipants(footballersBefore, players);
    Rows->Show("UI/Challenge/Prefabs/ExpRow", participants.size(), [&](int index, RowListSet::ObjectPtr row) {
        auto item = row->Get<ChallengeResultListItem>();
        item->Initialize(*participants[static_cast<std::size_t>(index)], index % 2 != 0);
        expViews.push_back(item->Exp());
    });
    StartRoutine(MenuDirection::EnterRowList(Rows->GetScrollRect(), true));
}

// Animates the experience gains: first the footballers who reach a new level, one by one, then all others at
// once. Ends together with the first of the others or, if nobody reaches a new level, immediately.
engine::Routine ChallengeResultListController::StartLevelUpAnimation() {
    // Compares totals, not the progress within a level: with 950 Exp, a gain of 100 and 1000
    // required for the next level, 1050 >= 1000 counts as a new level. IsMax is tested first, so
    // RequiredExp isn't asked for a level beyond the maximum.
    auto reachesNewLevel = [this](const auto& view) {
        const ExpGrowth& growth = view->Growth();
        return !growth.IsMax() && growth.Exp + AddExp >= growth.RequiredExp(growth.Level + 1);
    };
    // Partition before any animation starts, because StartAddExp updates the growth that the
    // predicate reads. The stable variant keeps the order of the rows within both groups.
    const auto others = std::stable_partition(expViews.begin(), expViews.end(), reachesNewLevel);

    for (auto view = expViews.begin(); view != others; ++view) {
        const int levelUpCount = (*view)->Growth().LevelUpCount(AddExp);
        co_await (*view)->StartAddExp(AddExp, levelUpCount);
    }

    std::vector<engine::RoutineHandle> animations;
    for (auto view = others; view != expViews.end(); ++view)
        if (!(*view)->Growth().IsMax())
            animations.push_back((*view)->StartRoutine((*view)->StartAddExp(AddExp, 0)));
    const bool hasNewLevels = others != expViews.begin();
    // all_of is true for an empty list, so without the second check the wait below would never
    // end.
    if (!hasNewLevels || animations.empty()) co_return;
    co_await engine::Until(
        [&] { return !std::ranges::all_of(animations, &engine::RoutineHandle::IsRunning); });
}

REGISTER_COMPONENT(ChallengeResultListItem)
REGISTER_COMPONENT(ChallengeResultListController)

}  // namespace game
