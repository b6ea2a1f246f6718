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
// Value of the column Type in m_match_misc_highlight_pickup for shots that the goalkeeper deflects behind for
// a corner.
constexpr int deflectedShotType = 4;

// Returns true if another attacker has the ball after a scene: after crosses, throw-ins and most passes, but
// not after one-twos (Pass04). `scene` is the scene's name.
bool ChangesCarrier(std::string_view scene) {
    return scene.starts_with("Cross") || scene.starts_with("Throw") ||
           (scene.starts_with("Pass0") && !scene.starts_with("Pass04"));
}

bool IsHeader(std::string_view shot) {
    return shot.starts_with("Shoot05") || shot.find("03") != std::string_view::npos;
}

// Returns the name of a scene without the suffix "R", which marks the mirrored version for the other wing. To
// players, both versions look like the same scene.
std::string UnmirroredNameOf(int id) {
    std::string name = MatchSceneDatabase::Get(id).FileName;
    if (name.ends_with('R')) name.pop_back();
    return name;
}

Highlights::Attack ReadAttack(int pickup, const MatchHighlightMaster& highlight) {
    Highlights::Attack attack{pickup, highlight.Id, highlight.KeyScene};
    const int scenes[] = {highlight.SceneId1,   highlight.SceneId2, highlight.SceneId3,
                          highlight.SceneId4,   highlight.SceneId5, highlight.SceneIdShoot,
                          highlight.SceneIdGoal};
    for (int i = 0; i < 7; i++) {
        if (!scenes[i]) continue;
        attack.scenes.push_back(UnmirroredNameOf(scenes[i]));
        if (i < 5) attack.steps[i] = {true, ChangesCarrier(attack.scenes.back())};
        if (i == 5) attack.isHeader = IsHeader(attack.scenes.back());
    }
    int passes = 0;
    for (int i = highlight.KeyScene - 1; i < 5; i++) passes += attack.steps[i].changesCarrier;
    attack.attackerShoots = passes % 2 == 0;  // an even number of passes returns the ball to the attacker
    return attack;
}

}  // namespace

std::string Highlights::SceneOf(int highlight) {
    const MatchHighlightMaster& row = MatchHighlightDatabase::Get(highlight);
    return UnmirroredNameOf(row.SceneIdShoot ? row.SceneIdShoot : row.SceneId1);
}

const Highlights& Highlights::All() {
    static const Highlights highlights;
    return highlights;
}

Highlights::Highlights() {
    for (const auto& row : MatchHighlightPickupDatabase::GetAll()) {
        pickups.insert(row.Id);
        int column = row.GridNum % 10, wing = column == Left || column == Right ? column : int(Middle);
        // Highlights on the wings are listed twice, for the first and the second row of grid cells. Skip the
        // second entry.
        bool isSecondRow = row.GridNum / 10 == 2;
        if (row.Id >= firstCommentaryRow || isSecondRow) continue;
        attacks[{static_cast<HighlightActionType>(row.ActionType),
                 static_cast<HighlightActionResultType>(row.ActionResult),
                 static_cast<HighlightShootResultType>(row.ShootResult), wing}]
            .push_back(ReadAttack(row.Id, MatchHighlightDatabase::Get(row.HighlightId)));
    }
    for (const auto& row : MatchFoulHighlightPickupDatabase::GetAll()) {
        fouls[{row.Injury, row.CardType}].push_back(row.HighlightId);
        if (MatchHighlightDatabase::Get(row.HighlightId).SceneGrid1 / 10 == 1)
            penaltyAreaFouls.insert(row.HighlightId);
    }
    for (const auto& row : MatchFreekickHighlightPickupDatabase::GetAll())
        setPieces[{row.Type, row.IsGoal}].push_back(row.HighlightId);
    for (const auto& row : MatchMiscHighlightPickupDatabase::GetAll())
        if (row.Type == deflectedShotType) deflectedShots.push_back(row.HighlightId);
}

}  // namespace sample
