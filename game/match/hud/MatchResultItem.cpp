#include "game/match/hud/MatchResultItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/match/hud/MatchFootballerView.h"
#include "game/match/playback/MatchScenePlaybackManager.h"

namespace game {

using Result = std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult>;

// The events that have an icon, such as cards and substitutions. Combinations, such as YellowRed, come before
// their parts, because they are displayed as a single icon.
static constexpr int iconFlags[] = {
    MatchResultItem::YellowRed, MatchResultItem::Yellow, MatchResultItem::Red,   MatchResultItem::EntryLeave,
    MatchResultItem::Entry,     MatchResultItem::Leave,  MatchResultItem::Damage};

std::vector<MatchResultItem::RowData> MatchResultItem::CreateList(const Players& players,
                                                                  const Changes& changes) {
    std::vector<RowData> rows;
    for (const auto& player : players)
        if (player->is_participated != 0 && player->user_footballer)
            rows.push_back(CreateRow(player, changes));
    std::stable_sort(rows.begin(), rows.end(), [](const RowData& a, const RowData& b) {
        return a.isStarting != b.isStarting ? a.isStarting : a.info.Position() > b.info.Position();
    });
    return rows;
}

MatchResultItem::RowData MatchResultItem::CreateRow(const Result& result, const Changes& changes) {
    const auto* footballer = MatchManager().FindFootballer(result->user_footballer->id);
    RowData data{footballer ? *footballer : MatchFootballerInfo(result->user_footballer, 0, 0), result};
    data.flags = result->yellow_card_count == 1   ? Yellow
                 : result->yellow_card_count == 2 ? YellowRed
                 : result->is_red_card >= 1       ? Red
                                                  : None;
    if (result->is_injured >= 1) data.flags |= Damage;
    for (const auto& change : changes) {
        if (!change.FootballerData || change.FootballerData->id != result->user_footballer->id) continue;
        if (change.IsExit) data.flags |= Leave;
        if (!change.IsEntry) continue;
        if (!(data.flags & Leave)) data.isStarting = false;
        data.flags |= Entry;
    }
    return data;
}

void MatchResultItem::Initialize(const RowData& data, bool isOdd) {
    const auto& result = *data.result;
    Name->SetText(data.info.ShortName());
    MatchFootballerView::SetPosition(Pos, data.info.Position());
    Goal->SetText(std::to_string(result.shoot_count));
    Foul->SetText(std::to_string(result.foul_count));
    Rating->SetText(Format("{0:f1}", result.rating));
    CaptainIcon->SetActive(data.info.isCaptain);
    MoMIcon->SetActive(result.is_mom > 0);
    MoMIcon->transform.SetAnchoredPosition({Name->transform().AnchoredPosition().x +
                                                std::min(Name->PreferredWidth(), Name->transform().Size().x) +
                                                10,
                                            MoMIcon->transform.AnchoredPosition().y});
    Ground->SetColor(engine::Color::FromHex(result.is_mom > 0 ? "#52216EA0"
                                            : isOdd           ? "#2E123FE0"
                                                              : "#1C0927E0")
                         .value_or(engine::Color()));
    SetActionIcon(data.flags);
}

void MatchResultItem::SetActionIcon(int flags) {
    std::size_t iconCount = 0;
    for (std::size_t i = 0; i < std::size(iconFlags) && iconCount < ActionIcons.size(); ++i) {
        if ((flags & iconFlags[i]) != iconFlags[i]) continue;
        flags &= ~iconFlags[i];
        ActionIcons[iconCount]->SetSprite(ActionSprites[i]);
        ActionIcons[iconCount++]->Object()->SetActive(true);
    }
    for (; iconCount < ActionIcons.size(); ++iconCount) ActionIcons[iconCount]->Object()->SetActive(false);
}

REGISTER_COMPONENT(MatchResultItem)

}  // namespace game
