#include "sample/server/Highlights.h"

#include "game/masterdata/match/MatchFoulHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchFreekickHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchMiscHighlightPickupDatabase.h"
#include "game/masterdata/match/MatchSceneDatabase.h"

namespace sample {

using namespace game;

namespace {

// Rows of m_match_highlight_pickup from this id on are variants with special commentary for first goals,
// equalisers and late winning goals.
constexpr int firstCommentaryRow = 1000;
// Values of the column Type in m_match_misc_highlight_pickup for shots that lead to a corner from the left.
// The next higher values are for corners from the right.
constexpr int deflectedShotType = 4, deflectedShotAfterCornerType = 6;

// Returns true if another attacker has the ball after a scene: after crosses, throw-ins and most passes, but
// not after one-twos (Pass04). `scene` is the scene's name.
bool ChangesCarrier(std::string_view scene) {
    return scene.starts_with("Cross") || scene.starts_with("Throw") ||
           (scene.starts_with("Pass0") && !scene.starts_with("Pass04"));
}

bool IsHeader(std::string_view shot) {
    return shot.starts_with("Shoot05") || shot.find("03") != std::string_view::npos;
}

std::string NameOf(int scene) { return MatchSceneDatabase::Get(scene).FileName; }

Highlights::AttackHighlight ReadAttack(int pickup, const MatchHighlightMaster& highlight) {
    Highlights::AttackHighlight attack{
        .pickup = pickup, .highlight = highlight.Id, .keyScene = highlight.KeyScene};
    const int scenesBeforeShot[] = {highlight.SceneId1, highlight.SceneId2, highlight.SceneId3,
                                    highlight.SceneId4, highlight.SceneId5};
    for (std::size_t i = 0; i < std::size(scenesBeforeShot); i++) {
        if (!scenesBeforeShot[i]) continue;
        attack.scenes.push_back(NameOf(scenesBeforeShot[i]));
        attack.changesCarrier[i] = ChangesCarrier(attack.scenes.back());
    }
    if (highlight.SceneIdShoot) {
        attack.scenes.push_back(NameOf(highlight.SceneIdShoot));
        attack.isHeader = IsHeader(attack.scenes.back());
    }
    if (highlight.SceneIdGoal) attack.scenes.push_back(NameOf(highlight.SceneIdGoal));

    int passes = 0;  // after the duel
    for (std::size_t i = highlight.KeyScene - 1; i < std::size(scenesBeforeShot); i++)
        passes += attack.changesCarrier[i];
    attack.attackerShoots = passes % 2 == 0;  // an even number of passes returns the ball to the attacker
    return attack;
}

}  // namespace

int Highlights::CostOf(const AttackHighlight& attack, Wing wing, const Outcome& outcome,
                       const History& history) {
    const bool isLost = outcome.duel == HighlightActionResultType::Failure;
    int cost = 0;
    for (const std::string& scene : attack.scenes) {
        const int count = history.CountOf(Unmirrored(scene));
        cost += 10 * count * count;  // two scenes for the second time are better than one for the third time
        if (history.views.contains({scene, outcome.isHomeTeam})) cost += 6;  // looks exactly the same
    }
    if (wing != outcome.wing) cost += wing == Middle ? 5 : 9;
    if (outcome.isHeader && attack.isHeader != *outcome.isHeader) cost += 100;
    if (!isLost && attack.attackerShoots != outcome.attackerShoots) cost += 200;
    if (history.highlights.contains(attack.highlight)) cost += 400;
    return cost;
}

std::string Highlights::Unmirrored(std::string scene) {
    if (scene.ends_with('R')) scene.pop_back();
    return scene;
}

std::string Highlights::SceneOf(int highlight) {
    const MatchHighlightMaster& row = MatchHighlightDatabase::Get(highlight);
    return Unmirrored(NameOf(row.SceneIdShoot ? row.SceneIdShoot : row.SceneId1));
}

const Highlights& Highlights::All() {
    static const Highlights highlights;
    return highlights;
}

Highlights::Highlights() {
    for (const auto& row : MatchHighlightPickupDatabase::GetAll()) {
        pickups.insert(row.Id);
        // Highlights on the wings are listed twice, for the first and the second row of grid cells. Skip the
        // second entry.
        const int gridRow = row.GridNum / 10, column = row.GridNum % 10;
        if (row.Id >= firstCommentaryRow || gridRow == 2) continue;

        const int wing = column == Left || column == Right ? column : int(Middle);
        attacks[{static_cast<HighlightActionType>(row.ActionType),
                 static_cast<HighlightActionResultType>(row.ActionResult),
                 static_cast<HighlightShootResultType>(row.ShootResult), wing}]
            .push_back(ReadAttack(row.Id, MatchHighlightDatabase::Get(row.HighlightId)));
    }

    for (const auto& row : MatchFoulHighlightPickupDatabase::GetAll()) {
        fouls[{row.Injury, row.CardType}].push_back(row.HighlightId);
        const int gridRow = MatchHighlightDatabase::Get(row.HighlightId).SceneGrid1 / 10;
        const bool isInPenaltyArea = gridRow == 1;
        if (isInPenaltyArea) penaltyAreaFouls.insert(row.HighlightId);
    }
    for (const auto& row : MatchFreekickHighlightPickupDatabase::GetAll())
        setPieces[{row.Type, row.IsGoal}].push_back(row.HighlightId);
    for (const auto& row : MatchMiscHighlightPickupDatabase::GetAll())
        if (row.Type >= deflectedShotType) deflectedShots[row.Type].push_back(row.HighlightId);
}

const std::vector<int>& Highlights::DeflectedShots(int corner, bool isAfterCorner) const {
    const bool isFromRight = MatchHighlightDatabase::Get(corner).SceneGridShoot % 10 == Right;
    const int leftType = isAfterCorner ? deflectedShotAfterCornerType : deflectedShotType;
    return deflectedShots.at(isFromRight ? leftType + 1 : leftType);
}

}  // namespace sample
