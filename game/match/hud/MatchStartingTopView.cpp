#include "game/match/hud/MatchStartingTopView.h"

#include <algorithm>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/match/hud/MatchFootballerView.h"

namespace game {

void MatchStartingTopView::Initialze(engine::SpriteRef emblem, const std::string& name, int ovrValue,
                                     const MatchScenePlaybackManager::Starters& footballers) {
    Emblem->SetSprite(emblem);
    Emblem->Object()->SetActive(emblem != nullptr);
    NameText->SetText(name);
    OvrValueText->SetText(std::to_string(ovrValue));
    // List the footballers by position, from goalkeeper to forward. Those without a position come last.
    std::vector<const MatchFootballerInfo*> rows;
    for (const auto& footballer : footballers)
        if (footballer) rows.push_back(&*footballer);
    std::stable_sort(rows.begin(), rows.end(),
                     [](auto* a, auto* b) { return a->Position() > b->Position(); });
    for (const auto& row : ListParent->Children()) engine::Destroy(row);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        auto row = engine::Instantiate<MatchStartingNameListView>(ListPrefabPath, ListParent);
        row->transform().SetAnchoredPosition({0, ListOffset * static_cast<float>(i)});
        row->Initialze(*rows[i], IsAway);
    }
}

// For the away club, mirrors the layout of the row, but not the text itself.
void MatchStartingNameListView::Initialze(const MatchFootballerInfo& footballer, bool isAway) {
    NameText->SetText(footballer.ShortName());
    MatchFootballerView::SetPosition(PositionText, footballer.Position());
    Edge->SetColor(PositionText->GetColor());
    CaptainImageObject->SetActive(footballer.isCaptain);
    if (!isAway) return;
    Ground->transform().SetLocalScale({-1, 1, 1});
    for (auto& node : {Edge->Object(), NameText->Object(), PositionText->Object(), CaptainImageObject}) {
        auto position = node->transform.AnchoredPosition();
        node->transform.SetAnchoredPosition({-position.x, position.y});
    }
    NameText->SetAlign(engine::Alignment::Right);
}

REGISTER_COMPONENT(MatchStartingTopView)
REGISTER_COMPONENT(MatchStartingNameListView)

}  // namespace game
