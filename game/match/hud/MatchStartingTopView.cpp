/*
 * Builds one side of the line-up panel. The view sets the club's emblem, name and rating, sorts
 * the starters and creates a row from a prefab for each of them. Each row then fills itself in
 * and, on the away side, mirrors its own layout.
 */
#include "game/match/hud/MatchStartingTopView.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/match/hud/MatchFootballerView.h"

namespace game {
namespace {

// Returns the footballers sorted by position, from goalkeeper to forward. Those without a position come last.
std::vector<const MatchFootballerInfo*> SortedByPosition(
    const MatchScenePlaybackManager::Starters& footballers) {
    std::vector<const MatchFootballerInfo*> sorted;
    // Empty slots are skipped, so the panel can have fewer rows than there are slots.
    for (const auto& footballer : footballers)
        if (footballer) sorted.push_back(&*footballer);
    // Higher position values come first. The sort is stable, so footballers with the same position
    // keep their order from the line-up.
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](auto* a, auto* b) { return a->Position() > b->Position(); });
    return sorted;
}

}  // namespace

void MatchStartingTopView::Initialze(engine::SpriteRef emblem, const std::string& name, int ovrValue,
                                     const MatchScenePlaybackManager::Starters& footballers) {
    Emblem->SetSprite(emblem);
    Emblem->Object()->SetActive(emblem != nullptr);
    NameText->SetText(name);
    OvrValueText->SetText(std::to_string(ovrValue));

    // Rows of an earlier call are removed first; otherwise the new ones would be placed over them.
    for (const auto& previousRow : ListParent->Children()) engine::Destroy(previousRow);
    float rowY = 0;
    for (const MatchFootballerInfo* footballer : SortedByPosition(footballers)) {
        auto row = engine::Instantiate<MatchStartingNameListView>(ListPrefabPath, ListParent);
        row->transform().SetAnchoredPosition({0, rowY});
        row->Initialze(*footballer, IsAway);
        // The offset is negative, so the rows are at y = 0, -50, -100 and so on.
        rowY += ListOffset;
    }
}

void MatchStartingNameListView::Initialze(const MatchFootballerInfo& footballer, bool isAway) {
    NameText->SetText(footballer.ShortName());
    MatchFootballerView::ShowPosition(PositionText, footballer.Position());
    // The colour is read after ShowPosition, so that the edge matches the label as it is now
    // shown.
    Edge->SetColor(PositionText->GetColor());
    CaptainImageObject->SetActive(footballer.isCaptain);
    if (isAway) MirrorLayout();
}

// Mirrors the layout of the row, but not the text itself.
void MatchStartingNameListView::MirrorLayout() {
    Ground->transform().SetLocalScale({-1, 1, 1});
    // The x coordinates are negated, so this must run only once per row: 20 becomes -20, and a
    // second call would turn it back to 20.
    for (auto& node : {Edge->Object(), NameText->Object(), PositionText->Object(), CaptainImageObject}) {
        auto position = node->transform.AnchoredPosition();
        node->transform.SetAnchoredPosition({-position.x, position.y});
    }
    NameText->SetAlign(engine::Alignment::Right);
}

REGISTER_COMPONENT(MatchStartingTopView)
REGISTER_COMPONENT(MatchStartingNameListView)

}  // namespace game
